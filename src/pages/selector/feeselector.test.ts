/*
 * Checks what the fee page hands back to its opener after different edits. Each table row names
 * the opener's parameters, an edit and the expected outcome, and one shared body opens the page,
 * applies the edit and completes it. The outcome is either the result passed to `finish` or the
 * message that refuses it. A last test checks that the opener's own lines keep their values.
 */
import { expect, it, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { FeeSelector } from './feeselector'

function open(params: object) {
  const page = openedPage(FeeSelector, params)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  const said = vi.spyOn(page, 'showMessage').mockReturnValue()
  // `onComplete` either finishes or shows a message, so the one that was called gives the value to
  // compare.
  const complete = () => {
    page.onComplete()
    return finish.mock.lastCall?.[0] ?? said.mock.lastCall?.[0]
  }
  return { page, complete }
}

const freight = { aid: 7, afullname: '运费', money: 50, billid: 3 }
const cash = { aid: 5, afullname: '现金' }
const nobody = { aid: 0, afullname: '' }

it.each<[string, object, (page: FeeSelector) => void, unknown]>([
  ['an untouched new bill', {}, () => {}, { paytype: '0', feelist: [], changed: false, accountInfo: nobody }],
  ['an untouched saved bill', { feelist: [freight], paytype: 0, ...cash }, () => {},
    { paytype: '0', feelist: [{ ...freight, fullname: '运费' }], changed: false, accountInfo: cash }],
  ['fees without an account', { feelist: [freight] }, () => {}, '请选择付款账户'],
  ['the same fees of a read-only bill', { feelist: [freight], readonly: true }, () => {},
    { paytype: '0', feelist: [{ ...freight, fullname: '运费' }], changed: false, accountInfo: nobody }],
  ['fees that the buyer bears instead', { feelist: [freight], ...cash }, page => page.onPayTypeChange('1'),
    { paytype: '1', feelist: [{ ...freight, fullname: '运费' }], changed: true, accountInfo: nobody }],
  ['fees without a line that has no amount', { feelist: [freight], ...cash }, (page) => {
    // The added line starts with amount 0 and gets only a fee type. It is dropped from the result,
    // yet choosing the type still sets `changed`.
    page.addFee()
    page.onChoosingFee(page.feelist[1]!)
    page.onChoosedFee({ aid: 8, fullname: '装卸费' })
  }, { paytype: '0', feelist: [{ ...freight, fullname: '运费' }], changed: true, accountInfo: cash }],
  ['an unchanged bill after an empty amount was typed', {}, page => page.onRowFeeChanged(null, 0, page.feelist[0]!),
    { paytype: '0', feelist: [], changed: false, accountInfo: nobody }],
  ['an unchanged bill after the same account and fee type were chosen again', { feelist: [freight], ...cash }, (page) => {
    // Ids 5 and 7 are already set, so both handlers return before they touch `changed`.
    page.onAccountChanged({ aid: 5, fullname: '现金' })
    page.onChoosingFee(page.feelist[0]!)
    page.onChoosedFee({ aid: 7, fullname: '运费' })
  }, { paytype: '0', feelist: [{ ...freight, fullname: '运费' }], changed: false, accountInfo: cash }],
])('hands back %s', (_, params, edit, result) => {
  const { page, complete } = open(params)
  edit(page)
  expect(complete()).toEqual(result)
})

it('doesn\'t change the lines of its opener', () => {
  const feelist = [{ ...freight }]
  const { page } = open({ feelist })
  // Both an amount and the list itself are altered, because a shared line object and a shared
  // array would each show up differently.
  page.onRowFeeChanged(80, 50, page.feelist[0]!)
  page.onSwipeActionClick(0)
  expect(feelist).toEqual([freight])
})
