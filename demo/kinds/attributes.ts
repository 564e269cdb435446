/*
 * Defines the values that product variants are made of, such as colours and sizes, and the groups
 * that bundle them. Products refer to a value by id, but their opening stock holds its name, so
 * renaming a value also rewrites stock entries. Groups store ids only and look up the names for
 * each view.
 */
import { records, text } from '../fields'
import { attribute, attributeGroup, type Attribute, type AttributeGroup } from '../records/attributes'
import { TOP } from '../records/base'
import { openingStock, type Goods } from '../records/goods'
import { Refusal } from '../refusal'
import { without, type Kind } from './kind'

/**
 * `dealtype` 0 lies in `deal1s`, 1 in `deal2s`.
 */
const valuesOf = (dealtype: number) => dealtype ? 'deal2s' as const : 'deal1s' as const

export const attributes: Kind<Attribute> = {
  title: '属性', key: 'dealid', power: 20, chosenfor: [], root: TOP, codePrefix: '',
  rows: company => company.attributes,
  blank: () => attribute(0, 0, ''),
  /** `dealtype` counts from 1 in the conditions of this list, and from 0 in the records. */
  fits: (row, { dealtype }) => !Number(dealtype) || row.dealtype === Number(dealtype) - 1,
  view: rows => rows.map(row => ({ ...row, flagtext: row.flag ? '是' : '否' })),
  // A deleted value gives an empty answer instead of its record.
  detail: row => row.flag ? {} : { detail: { ...row } },
  accept(row, data, { company }) {
    const fullname = text(data.fullname).trim()
    const dealtype = Number(data.dealtype) || 0
    // Names must be unique per `dealtype` only, and deleted values don't block a name.
    const namesake = company.attributes.some(other =>
      other !== row && !other.flag && other.dealtype === dealtype && other.fullname === fullname)
    if (namesake) throw new Refusal(`属性“${fullname}”已存在`)
    // `row` must still hold the old name here, since `renameStock` finds the entries by it. A new
    // record has the id 0 and no stock to rename.
    if (row.dealid) renameStock(company.goods, row, fullname)
  },
  undeletable: (row, { goods }) =>
    goods.some(goods => !goods.flag && goods[valuesOf(row.dealtype)].some(({ dealid }) => dealid === row.dealid))
    && `还有商品使用“${row.fullname}”，不能删除`,
}

/** Puts the new name of an attribute value into the opening stock, which holds the names of its variants, not their ids. */
function renameStock(goods: Goods[], value: Attribute, fullname: string) {
  const field = value.dealtype ? 'deal2name' : 'deal1name'
  for (const row of goods) {
    // Compared by id, so products using another value of the same name are left alone.
    if (!row[valuesOf(value.dealtype)].some(({ dealid }) => dealid === value.dealid)) continue
    row.initstock = row.initstock.map((stock) => {
      if (stock[field] !== value.fullname) return stock
      const { sid, sfullname, initqty, deal1name, deal2name }: typeof stock = { ...stock, [field]: fullname }
      // Built anew rather than patched, because an entry also carries a `unionkey` by which stock
      // is merged.
      return openingStock({ sid, fullname: sfullname }, initqty, deal1name, deal2name)
    })
  }
}

export const attributeGroups: Kind<AttributeGroup> = {
  title: '属性组', key: 'id', power: 20, chosenfor: [], root: TOP, codePrefix: '',
  rows: company => company.attributegroups,
  blank: () => attributeGroup(0, 0, '', []),
  notCopied: ['dealids'],
  // Counts from 0, unlike the list of attributes, so 0 is a real condition and only undefined
  // shows all groups.
  fits: (row, { dealtype }) => dealtype === undefined || row.dealtype === Number(dealtype),
  view: (rows, { company }) => rows.map((row) => {
    // Going through the ids keeps the group's order; deleted values are left out of the view
    // though their ids stay in the record.
    const details = row.dealids.flatMap(id => company.attributes.filter(({ dealid, flag }) => dealid === id && !flag))
      .map(({ dealid, fullname }) => ({ dealid, fullname }))
    return { ...without(row, 'dealids'), details, detailnames: details.map(({ fullname }) => fullname).join(',') }
  }),
  /** Editors send the names of the group's values, not their ids. */
  accept(row, data, { company }) {
    const { dealtype } = { ...data.info as object } as { dealtype?: number }
    // Assigned only once all names are found, so one unknown name leaves the group unchanged.
    row.dealids = records(data.details).map(({ fullname }) => {
      const value = company.attributes.find(value =>
        !value.flag && value.dealtype === Number(dealtype ?? row.dealtype) && value.fullname === fullname)
      if (!value) throw new Refusal(`属性“${text(fullname)}”不存在或已被删除`)
      return value.dealid
    })
  },
}
