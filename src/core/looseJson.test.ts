/*
 * Checks that loose notation is rewritten into strict JSON and parsed, and that anything else is
 * refused.
 */
import { expect, test } from 'vitest'
import { parseLooseJson } from './looseJson'

const notice = (title: string) => ({ datasource: [{ title, msgtype: 'mallorder_submit' }] })

// The first case has loose notation inside a text. It must survive, as a quoted text is matched
// whole.
test.each([
  ['strict', '{"datasource":[{"title":"it\'s {new: 1,}","msgtype":"mallorder_submit"}]}', notice('it\'s {new: 1,}')],
  ['loose', '{datasource: [{title: \'订单\', msgtype: \'mallorder_submit\',},],}', notice('订单')],
  ['quotes inside texts', '{datasource:[{\'title\':\'3" \\\'A\\\' \\\\\',msgtype:"mallorder_submit"}]}', notice('3" \'A\' \\')],
  ['a text over two lines', '{"datasource":[{"title":"a\nb",\n"msgtype":"mallorder_submit"}]}', notice('a b')],
  ['other values', '{a: -1.5e3, b: null, c: true, 名称: [], d: \'\'}', { a: -1500, b: null, c: true, 名称: [], d: '' }],
])('reads %s notation', (_name, text, value) => {
  expect(parseLooseJson(text)).toEqual(value)
})

// Nothing is evaluated: a bare word stays in the text and `JSON.parse` throws at it.
test.each(['', 'alert(1)', '{a: alert(1)}', '{a: \'x}', '({})'])('refuses %j', (text) => {
  expect(() => parseLooseJson(text)).toThrow(SyntaxError)
})

// An endless word and an unclosed quote would take quadratic time if matching restarted at each
// letter.
test.each(['a'.repeat(60_000), '\'' + '\\\''.repeat(60_000)])('refuses a long text at once', (text) => {
  const start = performance.now()
  expect(() => parseLooseJson(text)).toThrow(SyntaxError)
  expect(performance.now() - start).toBeLessThan(500)
})
