/*
 * Defines units and unit groups. Products store the names of their units, so saving a unit writes
 * its name into them. A group stores only unit ids and rates; its view looks up names when it is
 * sent, so a renamed unit shows there without further work. The order within a group matters: the
 * first unit is the base with rate 1.
 */
import { fields, records, text } from '../fields'
import { TOP } from '../records/base'
import { unit, unitGroup, type Unit, type UnitGroup } from '../records/units'
import { Refusal } from '../refusal'
import { without, type Kind } from './kind'

export const units: Kind<Unit> = {
  title: '单位', key: 'uid', power: 0, chosenfor: [20], root: TOP, codePrefix: 'U',
  rows: company => company.units,
  blank: () => unit(0, ''),
  notCopied: ['unitname', 'isdefault'],
  searchTexts: row => [row.remark],
  view: rows => rows.map(row => ({ ...row })),
  /** Products hold the names of their units, so they get the new name, too. */
  accept(row, data, { company }) {
    row.unitname = text(data.fullname).trim()
    for (const goods of company.goods) {
      // A new unit still has `uid` 0 here, as `addRecord` gives the id after `write`. Without the
      // first test it would rename product units that have id 0.
      for (const unit of goods.units) if (row.uid && unit.uid === row.uid) unit.ufullname = row.unitname
    }
  },
  undeletable: (row, { goods }) =>
    goods.some(({ flag, units }) => !flag && units.some(({ uid }) => uid === row.uid)) && `还有商品使用单位“${row.fullname}”，不能删除`,
}

export const unitGroups: Kind<UnitGroup> = {
  title: '单位组', key: 'id', power: 0, chosenfor: [20], root: TOP, codePrefix: '', unnamed: true,
  rows: company => company.unitgroups,
  blank: () => unitGroup(0, '', []),
  notCopied: ['details'],
  view: (rows, { company }) => rows.map((row) => {
    // The position decides the role: 0 is the base unit, and from 1 on it also numbers the
    // auxiliary units. A unit that isn't found gets empty texts.
    const details = row.details.map(({ uid, unitrate }, at) => {
      const { fullname = '', easycode = '', remark = '' } = company.units.find(unit => unit.uid === uid) ?? {}
      return {
        uid, ufullname: fullname, unitrate, unittype: at ? 0 : 1, usetype: at ? 0 : 1, easycode, remark,
        barcode: '', volume: '', weight: '', ufixedname: at ? `辅助单位${at}` : '基本单位',
      }
    })
    // Units with rates 1 and 12 give `detailunitrates` "1:12".
    return {
      ...without(row, 'details'), details,
      detailnames: details.map(({ ufullname }) => ufullname).join(','),
      detailunitrates: details.map(({ unitrate }) => unitrate).join(':'),
    }
  }),
  /** Some editors always send one more row than is filled in: rows without a unit are left out. */
  accept(row, data, { company }) {
    const details = records(data.details).map(fields).filter(({ uid }) => Number(uid))
      .map(({ uid, unitrate }) => ({ uid: Number(uid), unitrate: Number(unitrate) }))
    // Units deleted in the meantime have `flag` set and are refused like unknown ones.
    if (details.some(({ uid }) => !company.units.some(unit => unit.uid === uid && !unit.flag))) throw new Refusal('单位不存在或已被删除')
    if (details.length < 2) throw new Refusal('单位组至少包含两个单位')
    // Written as `!(unitrate >= 1)` so that NaN from an unreadable rate is refused as well;
    // `unitrate < 1` would let it pass. Rates 1 and 12 pass, 1 and 0.5 don't.
    if (details[0]!.unitrate !== 1 || details.some(({ unitrate }) => !(unitrate >= 1))) throw new Refusal('单位换算关系不正确')
    row.details = details
  },
}
