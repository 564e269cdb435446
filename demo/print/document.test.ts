// @vitest-environment node
import { expect, test } from 'vitest'
import { templateOf } from '../records/printtemplates'
import { State } from '../state'
import { documentOf } from './document'

const state = new State(() => new Date(2026, 11, 25, 15, 30))
const { company, operator } = state.findOperator('admin')!
const session = state.signIn(company, operator)

/** What is printed with the company's own template. */
const printed = (code: number, more: object) =>
  documentOf({ session, structure: { ...templateOf(company, code), code, ...more } }, state)

test('a receipt paid into two accounts names both', () => {
  const paidInto = (accounts: object) => printed(801, { isPreview: true, previewData: { header: accounts } }).footer.find(({ title }) => title === '账户')?.value
  expect(paidInto({ afullname1: '现金', afullname2: '微信收款' })).toBe('现金 微信收款')
  expect(paidInto({ afullname1: '现金', afullname2: '' })).toBe('现金')
})

test('a stock statement prints the movements alone, as its page shows them', () => {
  const condition = { pageid: 'stock_status_detail', gid: 2, beginmodifydate: '2026-12-01', endmodifydate: '2026-12-25' }
  const exportinfo = { method: 'qx.erp.bll.report.reportmanager.getdatalist', data: { conditionparam: condition } }
  const { columns } = printed(2504, { exportinfo })
  const codes = columns.find(({ title }) => title === '单据编号')!.values
  expect(codes.length).toBeGreaterThan(0)
  expect(codes).not.toContain('此前余额')
})
