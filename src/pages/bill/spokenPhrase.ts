import { formatChineseToNumber } from '@/core/formatter'

export interface PhraseReading {
  name: string
  mqty: number
  /** As spoken, or empty if no unit was named. */
  unit: string
}

const fillers = ['选择', '添加', '商品', '录入', '输入']

const signs = '零一二三四五六七八九十百千万亿两壹贰叁肆伍陆柒捌玖拾佰仟'
const number = `(\\d+(?:\\.\\d+)?|[${signs}]+)`
/** Particles at the end of a request, which mean nothing by themselves. */
const particles = '[吧啊呀呢哦啦]*'
const goodsFirst = new RegExp(`^(.+?)${number}([^\\d${signs}]{0,2}?)${particles}$`)
const numberFirst = new RegExp(`^${number}(.)(.+)$`)

const spokenNumber = (text = '') => formatChineseToNumber(text.replaceAll('两', '二').replaceAll('佰', '百')) ?? 0

/**
 * The possible readings of a spoken phrase, the likeliest first. A numeral may be a quantity or a part of the product's
 * name, as in 三通 or 五孔插座: only a search can tell.
 */
export function readPhrase(text: string): PhraseReading[] {
  const [spoken = ''] = text.trim().split(/\s/)
  const phrase = fillers.reduce((rest, filler) => rest.replace(filler, ''), spoken.replace(/[，。、！？,!?]|\.$/g, ''))
  const [, name = '', amount, unit = ''] = goodsFirst.exec(phrase) ?? []
  const [, amountBefore, unitBefore = '', nameAfter = ''] = numberFirst.exec(phrase) ?? []
  return [
    { name, mqty: spokenNumber(amount), unit },
    { name: phrase, mqty: 1, unit: '' },
    { name: nameAfter, mqty: spokenNumber(amountBefore), unit: unitBefore },
  ].filter(reading => reading.name && reading.mqty > 0)
}
