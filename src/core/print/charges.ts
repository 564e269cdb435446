interface Charges { taxmoney?: unknown, feemoney?: unknown, feecarrier?: unknown }

/** Whether a printed row is for tax or fees that are no part of the bill's total: they are 0, or the seller bears them. */
export function isUncharged({ dataField }: { dataField?: string }, { taxmoney, feemoney, feecarrier }: Charges): boolean {
  if (dataField === '{taxmoney}') return !Number(taxmoney)
  return dataField === '{feemoney}' && !(Number(feemoney) && Number(feecarrier))
}
