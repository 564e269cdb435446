/*
 * Compares printed receipts with the expected text, down to single blanks. Three tests go through
 * `receiptText`, which lays out the columns, builds a text template, splits it into sections and
 * fills them in. Two others call these later steps directly, where the layout would hide their
 * results, and the last one covers the amounts in capitals. Number formats come from the shared
 * `config`, so the tests that print through `receiptText` set it first.
 */
import { expect, test, vi } from 'vitest'
import { BillType } from '../bills/BillType'
import { config } from '../config'
import { amountLtoU } from './capitals'
import { receiptText } from './receipt'
import { doFillPrintData, doSetPrintStr, onTransTemplate, setTemplateStr } from './receiptTemplate'
import type { PrintTemplate } from './records'

const column = (colname: string, title: string) => ({ colname, title, visible: true })
const item = (title: string, dataField: string, rest = {}) => ({ title, dataField, visible: true, ...rest })

test('prints a bill with two units, a discount and a gift in columns', () => {
  // Month 11 is December, and `printTime` pads nothing, hence 9:5:7 below.
  vi.useFakeTimers({ now: new Date(2026, 11, 25, 9, 5, 7) })
  config.setErpCfg({ ForceMoney: true, ForceDecimal: true })
  const template: PrintTemplate = {
    billtype: BillType.Sale,
    papertype: 5,
    reportTitle: { title: '销售单' },
    headerItems: [item('客户', '{dfullname}'), item('单号', '{billcode}'), { title: '电话', dataField: '{phone}', visible: false }],
    bodyItem: {
      cols: [
        column('rownum', '行号'), column('gfullname', '商品名称'), column('mqty', '数量'), column('mufullname', '单位'),
        column('mtaxedprice', '单价'), column('taxedmoney', '金额'), { colname: 'remark', title: '备注' },
      ],
    },
    footerItems: [
      item('优惠', '{cutoffmoney}'), item('合计', '{billmoney}'), item('大写金额', ''),
      item('打印时间', '{printtime}'), item('', '货物当面点清', { unique_id: 'usedefine1' }),
    ],
    pageFooterItems: [item('', '谢谢惠顾')],
  }
  const header = { billcode: 'XS20261225-003', dfullname: '海曙旺角{billcode}文具店', billmoney: 1529.5, cutoffmoney: 10.5 }
  // The longest name takes 40 columns, more than the paper's 32, so it gets a line of its own. The
  // other four need 4 + 4 + 6 + 7 and three separators, 24 in all; the quantity, first on its
  // line, takes the 8 that are left and grows to 12.
  const list = [
    { gfullname: '得力A4复印纸 70g 500张×8包 高白双面打印', mqty: 10, mufullname: '箱', mtaxedprice: 148.5, taxedmoney: 1485 },
    { gfullname: '得力A4复印纸', deal1name: '70g', mqty: 2.5, mufullname: '包', mtaxedprice: 22, taxedmoney: 55 },
    { gfullname: 'Pilot签字笔0.5', mqty: 12, mufullname: '支', mtaxedprice: 0, taxedmoney: 0, isgift: 1 },
  ]

  const rule = (sign: string) => sign.repeat(32)
  // `doSetPrintStr` and `receiptText` each add a line break, so a double break ends an entry,
  // while a single one shows where a row wraps. The total is printed in wide figures, but the line
  // in capitals is filled from the plain `billmoney`, as `Number` can't read wide ones.
  expect(receiptText(template, { header, list }).split('\n\n')).toEqual([
    '         销售单',
    rule('='),
    '客户:海曙旺角{billcode}文具店',
    '单号:XS20261225-003',
    rule('='),
    '商品名称\n        数量 单位   单价    金额',
    rule('-'),
    '得力A4复印纸 70g 500张×8包 高白双面打印\n          10 箱   148.50 1485.00',
    '得力A4复印纸 70g\n         2.5 包    22.00   55.00',
    'Pilot签字笔0.5\n          12 支     0.00    赠品',
    rule('-'),
    '优惠:10.50',
    '合计:１５２９．５０',
    '大写金额:壹仟伍佰贰拾玖元伍角零分',
    '打印时间:2026-12-25 9:5:7',
    '货物当面点清',
    rule('-'),
    '谢谢惠顾',
    '', '', '',
  ])
  // The time is noted in the copy of the header that the layout makes, so `receiptText` has to
  // carry it back to the caller's record.
  expect(header).toHaveProperty('printtime')
  vi.useRealTimers()
})

// The last case has no `taxmoney` at all: `Number(undefined)` is NaN, which counts as no tax, just
// like 0.
test.each([
  [{ taxmoney: 13, feemoney: 20, feecarrier: 1 }, ['税额:13', '费用:20']],
  [{ taxmoney: 0, feemoney: 20, feecarrier: 0 }, []],
  [{ feemoney: 0, feecarrier: 1 }, []],
])('prints tax and fees only where they are part of the total: %j', (header, rows) => {
  config.setErpCfg({ ForceMoney: false })
  const template: PrintTemplate = { billtype: BillType.Sale, footerItems: [item('税额', '{taxmoney}'), item('费用', '{feemoney}')] }
  expect(receiptText(template, { header, list: [] }).split('\n').filter(line => line.includes(':'))).toEqual(rows)
})

test('names can neither give the printer commands nor shift columns; amounts of payments show all decimals', () => {
  config.setErpCfg({ ForceMoney: true })
  const template: PrintTemplate = {
    billtype: BillType.CustomerPayment,
    reportTitle: { title: '收款\x1Bp\x00单' },
    headerItems: [item('客户', '{dfullname}')],
    bodyItem: { cols: [column('frombillcode', '单据'), column('cutofftotal', '优惠'), column('jremain', '未结')] },
  }
  const list = [{ frombillcode: '线2.5mm²\r\n☃', cutofftotal: 1.5, jremain: 20 }, { frombillcode: '线25mm', cutofftotal: 10, jremain: 3 }]
  // Entries 0 to 5 are title, rule, customer, rule, column titles and rule, so the records start
  // at 6.
  const lines = receiptText(template, { header: { dfullname: '大昌\x1Bp\x00贸易' }, list }).split('\n\n')
  expect(lines[0]).toBe('         收款p单')
  expect(lines[2]).toBe('客户:大昌p贸易')
  expect(lines.slice(6, 8)).toEqual(['线2.5mm2 ?            1.50 20.00', '线25mm               10.00  3.00'])
})

test('a template becomes a text with a line for each record, and values are never taken for fields', () => {
  const template: PrintTemplate = {
    billtype: BillType.Sale,
    reportTitle: { title: '销售单' },
    headerItems: [item('单据编号', '{billcode}')],
    bodyItem: { cols: [column('rownum', '行号'), column('gfullname', '商品'), column('mqty', '数量')] },
    footerItems: [item('大写金额', '{taxedmoney}')],
  }
  // The marker within the name can't end the section, because the template is split before values
  // are filled in.
  const data = { header: { billcode: 'XS-001' }, list: [{ gfullname: '苹果{mqty}$&#明细结束', mqty: 2 }, { gfullname: '梨' }] }
  const text = setTemplateStr(template, data)
  expect(text.split('\n').slice(4, 10)).toEqual([
    '商品 数量 ', '-'.repeat(32), '#明细', '{gfullname}   {mqty}   ', '{gfullname}   {mqty}   ', '#明细结束',
  ])
  const lines = doSetPrintStr(data, onTransTemplate(text))
  expect(lines.slice(2, 3)).toEqual(['单据编号:XS-001\n'])
  // The missing `billmoney` leaves an empty amount, which `Number` reads as 0.
  expect(lines.slice(6, 10)).toEqual(['苹果{mqty}$&#明细结束   2   \n', '梨      \n', `${'-'.repeat(32)}\n`, '大写金额:零元整\n'])
})

test('a template written by hand may have cells with a width, a row number, and part sums, which are not printed', () => {
  const translated = onTransTemplate('{a}\n#明细\n#rownum {10gfullname}{6mqty}\n#明细结束\n合计\n#小计\n{b}\n#小计结束\n再见{无}')
  expect(translated).toEqual({ header: ['{a}'], details: ['{2rownum} {10gfullname}{6mqty}'], partsum: ['{b}'], footer: ['合计', '再见{无}'] })
  expect(doFillPrintData({ rownum: 1, gfullname: '苹果', mqty: 12 }, translated.details[0]!)).toBe('1  苹果      12    ')
  // A missing value leaves its cell empty, without blanks up to the width.
  expect(doFillPrintData({ gcode: 'ABCDEFG' }, '{4gcode}|{3none}|')).toBe('ABCD||')
})

// Units are matched from the right: 10005.2 becomes the figures 1000520, the last two being 角 and
// 分, and each run of zeros shrinks to one 零.
test.each([
  [1234.5, '壹仟贰佰叁拾肆元伍角零分'],
  [10005.2, '壹万零伍元贰角零分'],
  [0.05, '零元零角伍分'],
  [-36.8, '(负)叁拾陆元捌角零分'],
  [3.456, '叁元肆角伍分'],
  [2000000.07, '贰佰万元零角柒分'],
  ['10010', '壹万零壹拾元整'],
  [120000, '壹拾贰万元整'],
  [100000000, '壹亿元整'],
  ['', '零元整'],
  [-1e12, '1000000000000'],
  ['1,234', '1,234'],
])('%s in capitals is %s', (amount, capitals) => {
  expect(amountLtoU(amount)).toBe(capitals)
})
