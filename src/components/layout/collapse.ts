import type { InjectionKey } from 'vue'

export interface CollapsePanel {
  readonly name: number | string
  readonly open: boolean
  close(): void
}

/** What `x-collapse` offers to the panels inside. */
interface CollapseGroup {
  add(panel: CollapsePanel): void
  remove(panel: CollapsePanel): void
  /** The operator opened or closed this panel. */
  toggled(panel: CollapsePanel): void
}

export const collapseKey: InjectionKey<CollapseGroup> = Symbol('collapse')
