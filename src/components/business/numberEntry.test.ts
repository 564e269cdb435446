/*
 * Drives NumberEntry as the keyboard would and checks the text, the resulting number, the refusal
 * messages and whether the field would change. Most cases go through a helper that turns a string
 * of keys into calls; speech is tested on the entry directly.
 */
import { describe, expect, it } from 'vitest'
import { NumberEntry, type NumberOptions } from './numberEntry'

/** Presses one key after the other: < is "回退", C is "清除", anything else stands on the key itself. */
function typed(keys: string, options: NumberOptions = {}) {
  const entry = new NumberEntry(options)
  const refused: string[] = []
  for (const key of keys) {
    if (key === '<') entry.erase()
    else if (key === 'C') entry.clear()
    else refused.push(entry.type(key) ?? '')
  }
  return { entry, refusal: refused.filter(Boolean).join() }
}

describe('NumberEntry', () => {
  // A lone "-" parses as 0 and passes the minimum of 0, so only the 5 after it is refused. In the
  // case with sixteen digits the text is full: "-" and "2" are ignored without a message, "<"
  // drops the 1, and the 3 fits again.
  it.each<[keys: string, options: NumberOptions, text: string, result: number | null, refusal?: string]>([
    ['12.505', {}, '12.50', 12.5, '小数位数不能大于2'],
    ['.5.1', {}, '5.1', 5.1],
    ['1.5.', {}, '1.5', 1.5],
    ['1.5', { type: 'int' }, '15', 15],
    ['1.5', { precision: 0 }, '15', 15],
    ['007', {}, '007', 7],
    ['-5', { label: '数量' }, '-', 0, '数量必须大于等于0'],
    ['-5', { notNull: false }, '-', null, '必须大于等于0'],
    ['12-', { min: -999_999_999 }, '-12', -12],
    ['12--', { min: -999_999_999 }, '12', 12],
    ['9999999999', { label: '金额' }, '999999999', 999_999_999, '金额必须小于等于999999999'],
    ['0000000000000001-2<3', {}, '0000000000000003', 3],
    ['0', { notNull: false, value: 3 }, '0', null],
    ['C', { value: 3 }, '', 0],
    ['<', { value: 12.5 }, '12.', 12],
    ['<', { value: 5 }, '', 0],
    ['<', { value: 0 }, '', 0],
  ])('the keys %s with %o give the right text, number and message', (keys, options, text, result, refusal = '') => {
    const { entry, refusal: said } = typed(keys, options)
    expect([entry.text, entry.result, said]).toEqual([text, result, refusal])
  })

  // The comparison is strict: the text "12.50" differs from the number 12.5, and a 0 becomes null
  // where the field may be empty.
  it.each<[NumberOptions, changed: boolean]>([
    [{ value: 12.5 }, false],
    [{ value: '12.50' }, true],
    [{ value: 0, notNull: false }, true],
    [{ value: null, notNull: false }, false],
    [{ value: null }, true],
    [{ value: undefined }, false],
  ])('with %o and no key pressed, `changed` tells whether "完成" would change the field', (options, changed) => {
    expect(new NumberEntry(options).changed).toBe(changed)
  })

  it('a typed 0 changes a field without a value', () => {
    expect(typed('0', { value: undefined }).entry.changed).toBe(true)
  })

  it('takes a spoken number, which can then be edited with the keys, and ignores other words', () => {
    const entry = new NumberEntry({ value: 2 })
    entry.hear('可乐')
    // The unknown word leaves the text empty, so the result is still the field's own 2.
    expect([entry.text, entry.result]).toEqual(['', 2])
    entry.hear('三百五十')
    entry.erase()
    expect(entry.text).toBe('35')
  })
})
