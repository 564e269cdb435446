import { RouteTable } from '@/core/routes'
import type { TabBarItem } from '@/platform/TabBar.vue'

interface PageWindow {
  title?: string
  /** Pulling the list down asks for it anew. */
  pullDownRefresh?: boolean
}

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

const windows: Record<string, PageWindow> = {
  'pages/tab/my/my': { title: '设置' },
  'pages/tab/my/rebuild': { title: '系统重建' },
  'pages/tab/my/systemconfig/systemconfig': { title: '系统参数' },
  'pages/tab/my/systemconfig/systemlogs': { title: '系统日志' },
  'pages/user/register': { title: '注册' },
  'pages/selector/accountselector': { pullDownRefresh: true },
  'pages/selector/customerlevelselector': { pullDownRefresh: true },
}

const routed = [...RouteTable.values()]
  .map(path => path.slice(1))
  .filter(path => path !== entry && !path.endsWith('/posteditor'))

export const manifest = {
  name: 'Tallyfen',
  entry,
  scanTab,
  /** Every page that the app has, the entry page first. */
  pages: [entry, ...tabBar.map(item => item.page), ...routed],
  windows,
  tabBar,
}
