import { findPlugin } from '@/platform/plugins'
import { getPlatform } from '@/platform/system'

interface PageTrackInfo {
  viewname: string
  title: string
  pagetype: string
  version: string
}

interface AnalyticsPlugin {
  growingtrack(event: { eventId: string, eventLevelVariable: PageTrackInfo }): void
  growingsetpage(page: PageTrackInfo): void
}

const growingIo = getPlatform() === 'web' ? undefined : findPlugin<AnalyticsPlugin>('growing')

/** Tells the analytics of a wrapping app which pages are looked at; silent without one. */
export const UsageTracker = {
  PageOpenTrack(page: PageTrackInfo) {
    growingIo?.growingtrack({ eventId: 'PageOpenTrack', eventLevelVariable: page })
  },

  PageView(page: PageTrackInfo) {
    growingIo?.growingsetpage(page)
  },
}
