import { BasePage } from '@/base/BasePage'
import { date } from '@/core/formatter'
import { Aborted } from '@/services/ApiResult'
import { getMessages, isUnread, type MessageRecord } from '@/services/messages'

const categories = [
  { type: 'saleorder_submit', title: '发货通知', icon: 'fahuotongzhi', bgcolor: '#66CDAA' },
  { type: 'buyorder_submit', title: '收货通知', icon: 'shouhuotongzhi', bgcolor: '#00BFFF' },
  { type: 'mallorder_submit', title: '商城订单', icon: 'shangchengdingdan', bgcolor: '#FF6347' },
  { type: 'manage_submit', title: '经营概况', icon: 'jingyinggaikuang', bgcolor: '#FFB90F' },
]

const timeOf = ({ modifytime }: MessageRecord) => date(modifytime, 'yyyyMMddhhmmss')

/** The categories of the company's messages, each with its newest unread message. */
export class MessageCentre extends BasePage {
  override title = '消息列表'
  /** Undefined until the first answer has come. */
  MsgData?: MessageRecord[]
  loading = false

  get categories() {
    return categories.map((category) => {
      const unread = this.MsgData?.filter(message => message.msgtype === category.type && isUnread(message)) ?? []
      // Of two messages with the same time, the later row is the newer one.
      const newest = unread.reduce<MessageRecord | undefined>((last, message) =>
        last && timeOf(last) > timeOf(message) ? last : message, undefined)
      return { ...category, unread: unread.length, newMsg: newest?.title ?? this.nothingNew, newmsgtime: date(newest?.modifytime, 'yyyy-MM-dd') }
    })
  }

  private get nothingNew() {
    if (this.MsgData) return '暂时没有新消息'
    return this.loading ? '' : '加载失败'
  }

  override onShow() {
    void this.getMsgList()
  }

  async getMsgList() {
    this.loading = true
    try {
      const messages = await this.latest('messages', getMessages())
      if (messages?.length || !this.MsgData) this.MsgData = messages ?? []
    }
    catch (error) {
      // The page shows again, and the answer to a later question is still to come.
      if (error instanceof Aborted) return
      this.showFailure(error)
    }
    this.loading = false
  }

  DetailShow({ type, title }: { type: string, title: string }) {
    this.openView('messagelist', { type, title, onlyshowNew: false })
  }
}
