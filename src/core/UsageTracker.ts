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

/** Tells the analytics of an app that wraps these pages which ones are opened. Does nothing in a browser. */
export const UsageTracker = {
  PageOpenTrack(page: PageTrackInfo) {
    growingIo?.growingtrack({ eventId: 'PageOpenTrack', eventLevelVariable: page })
  },

  PageView(page: PageTrackInfo) {
    growingIo?.growingsetpage(page)
  },
}
