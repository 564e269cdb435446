import type { Row } from '@/base/BasePage'
import { wrongNumber } from '@/core/typedNumber'
import { Request } from '@/services/request'
import { StoreQueue } from '@/services/StoreQueue'
import { StockLimits, type WatchedGoods } from './StockLimits'

interface StockLimitRow extends WatchedGoods {
  upperlimit: number | string
  lowerlimit: number | string
}

/** The highest and the lowest stock that each product should have. A limit is saved as soon as it was typed. */
export class StockAlarmSet extends StockLimits<StockLimitRow> {
  override title = '库存预警设置'
  override target = 'qx.erp.bll.cfg.stocklimitsettings.getlist'

  override getDefaultConditionParam(): Row {
    return {
      keywords: '', showtree: false, sid: '-1', gnode: '', gid: '', stockselect_radio: 'on', sfullname: '全部仓库', gfullname: '',
      brandname: '', dfullname1: '', showline: true, searchbtn: 1,
    }
  }

  private saving = new StoreQueue()

  onLimitChanged(row: Row) {
    const wrong = wrongNumber('库存上限', row.upperlimit) ?? wrongNumber('库存下限', row.lowerlimit)
    if (wrong) return this.showMessage(wrong)
    const limit: Row = { upperlimit: '', lowerlimit: '', gid: row.gid, deal1id: 0, deal2id: 0, id: 0, sid: -1, unitrate: 1 }
    // A typed "0" is a text and counts as a limit. The number 0 comes from the server and means that there is none.
    for (const field of Object.keys(limit)) {
      if (row[field]) limit[field] = row[field]
    }
    return this.saving.add(() => this.save({ ...limit, msg: '请选择一个仓库，或者勾选所有仓库！' }))
  }

  private async save(limit: Row) {
    try {
      const { data, msg } = await Request.store<{ success?: boolean, msg?: string } | undefined>('qx.erp.bll.cfg.stocklimitsettings.checkandsavestocklimit', limit)
      this.showMessage(data?.success ? '设置成功' : data?.msg || msg)
    }
    catch (error) {
      this.showFailure(error)
    }
  }
}
