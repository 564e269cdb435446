/*
 * Puts together the page list and the tab bar from the route table and the fixed tabs. Short icon
 * names become image paths, so `home` gives `/static/img/tabbar/home.png`.
 */
import { RouteTable } from '@/core/routes'
import type { TabBarItem } from '@/platform/TabBar.vue'

const entry = 'pages/user/login'
const scanTab = 'pages/tab/index/indexscan'

const tabBar: TabBarItem[] = [
  { page: 'pages/tab/index/index', text: '首页', icon: 'home', selectedIcon: 'homeactive' },
  { page: 'pages/tab/business/business', text: '业务单据', icon: 'boss', selectedIcon: 'bossactive' },
  { page: scanTab, text: '', icon: 'center', selectedIcon: 'center' },
  { page: 'pages/tab/data/data', text: '经营分析', icon: 'data', selectedIcon: 'dataactive' },
  { page: 'pages/tab/my/my', text: '设置', icon: 'me', selectedIcon: 'meactive' },
].map(({ icon, selectedIcon, ...item }) => ({
  ...item,
  icon: `/static/img/tabbar/${icon}.png`,
  selectedIcon: `/static/img/tabbar/${selectedIcon}.png`,
}))

/**
 * Without its first character, `/pages/user/login` equals `entry` and is dropped here, because
 * `pages` puts the entry page in front itself.
 */
const routed = [...RouteTable.values()]
  .map(path => path.slice(1))
  .filter(path => path !== entry && !path.endsWith('/posteditor'))

export const manifest = {
  entry,
  scanTab,
  /** Every page that the app has, the entry page first. */
  pages: [entry, ...tabBar.map(item => item.page), ...routed],
  tabBar,
}
