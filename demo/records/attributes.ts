import { baseRecord, childNode, TOP, type BaseRecord } from './base'

/** A value of a product attribute, such as a colour. `dealtype` is 0 for the first attribute and 1 for the second. */
export type Attribute = BaseRecord & { dealid: number, dealtype: number, barcode: string }

export type AttributeValue = Pick<Attribute, 'dealid' | 'fullname' | 'barcode'>

export function attribute(dealid: number, dealtype: number, fullname: string, barcode = ''): Attribute {
  return { ...baseRecord(fullname, String(dealid).padStart(2, '0'), childNode(TOP, dealid)), dealid, dealtype, barcode }
}

/** Values of one attribute that products often have together, such as the sizes M, L and XL. */
export type AttributeGroup = BaseRecord & { id: number, dealtype: number, dealids: number[] }

export function attributeGroup(id: number, dealtype: number, fullname: string, dealids: number[]): AttributeGroup {
  return { ...baseRecord(fullname, '', childNode(TOP, id)), id, dealtype, dealids }
}
