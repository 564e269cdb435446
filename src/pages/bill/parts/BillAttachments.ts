import type { ChosenFile, RecordPageBase } from '@/base/RecordPageBase'
import type { Attachment, BillHeader } from '@/core/bills/BillHeader'

interface Bill extends Pick<RecordPageBase, 'uploadNew' | 'setDataChanged'> {
  readonly header: BillHeader
}

/** The files attached to a bill. The header holds them as a JSON text. */
export class BillAttachments {
  /** A text that is no list of attachments. It is sent back as it came. */
  private foreign = ''

  constructor(private readonly bill: Bill) {}

  read(text: string | undefined): Attachment[] {
    const list = attachmentsOf(text)
    this.foreign = list ? '' : text ?? ''
    return list ?? []
  }

  get text(): string {
    const { attachmentList } = this.bill.header
    return attachmentList?.length ? JSON.stringify(attachmentList) : this.foreign
  }

  onChooseAttachment(files: ChosenFile[]) {
    const { header } = this.bill
    this.bill.uploadNew(files, header.attachmentList, (stored) => {
      header.attachmentList = [...header.attachmentList ?? [], ...stored]
    }, '附件上传失败')
  }

  onDelectAttachment(attachment: Attachment) {
    const { header } = this.bill
    header.attachmentList = header.attachmentList?.filter(entry => entry !== attachment)
    this.bill.setDataChanged(true)
  }
}

/** Undefined if the text is no list of attachments. */
function attachmentsOf(text: string | undefined): Attachment[] | undefined {
  if (!text) return []
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list as Attachment[] : undefined
  }
  catch {
    return undefined
  }
}
