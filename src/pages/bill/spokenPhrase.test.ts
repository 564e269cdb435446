/*
 * Checks only the first reading of each phrase: with no numeral, or with a zero, the whole phrase
 * is the name and the quantity is 1.
 */
import { expect, test } from 'vitest'
import { readPhrase } from './spokenPhrase'

test.each([
  ['添加可乐三箱。', '可乐', 3, '箱'],
  ['可乐二十', '可乐', 20, ''],
  ['可乐一百二十瓶', '可乐', 120, '瓶'],
  ['LED球泡两盒 谢谢', 'LED球泡', 2, '盒'],
  ['羊角锤三盒吧', '羊角锤', 3, '盒'],
  ['五孔插座12只', '五孔插座', 12, '只'],
  ['电线2.5公斤', '电线', 2.5, '公斤'],
  ['3号电池2节', '3号电池', 2, '节'],
  ['羊角锤', '羊角锤', 1, ''],
  ['可乐零箱', '可乐零箱', 1, ''],
])('"%s" means %s, %d %s', (text, name, mqty, unit) => expect(readPhrase(text)[0]).toEqual({ name, mqty, unit }))
