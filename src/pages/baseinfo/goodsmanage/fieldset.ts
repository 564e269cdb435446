import { RecordPageBase } from '@/base/RecordPageBase'
import { config } from '@/core/config'
import { PowerType } from '@/core/records'
import type { PageQuery } from '@/platform/pages'
import { user } from '@/services/user'

/** The code of the power to maintain products. */
const GOODS = 20

/** Chooses which further fields the company's products have. */
export class FieldSet extends RecordPageBase {
  override title = '字段配置'
  settings = {
    g_guige_enable: true,
    g_xinghao_enable: true,
    enable_helpcode: false,
    enableweight: true,
    weightname: '重量（kg）',
    enablevolume: true,
    volumename: '体积（m³）',
  }

  protected override get input() {
    return this.settings
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(() => user.getConfigDataSource({ data: Object.keys(this.settings) }), this.take)
  }

  /** A setting that the company never made keeps its default. */
  private take({ detail }: { detail?: Record<string, unknown> | null }) {
    const known = Object.entries(detail ?? {}).filter(([key, value]) => key in this.settings && (value ?? '') !== '')
    Object.assign(this.settings, Object.fromEntries(known))
  }

  toggle(key: 'g_guige_enable' | 'g_xinghao_enable' | 'enable_helpcode' | 'enableweight' | 'enablevolume') {
    this.settings[key] = !this.settings[key]
  }

  save() {
    return this.exclusive('save', async () => {
      if (!config.hasPower(GOODS, PowerType.Modify)) return this.showMessage('没有权限')
      await user.saveConfigDataSource({ _companyinfo: {}, detail: this.settings })
      // The service needs a moment to apply them.
      setTimeout(() => config.getErpCfg(true), 500)
      this.finishWith('保存成功')
    })
  }
}
