import type { ChosenFile, RecordPageBase } from '@/base/RecordPageBase'
import type { Attachment, BillHeader } from '@/core/bills/BillHeader'

interface Bill extends Pick<RecordPageBase, 'uploadNew' | 'setDataChanged'> {
  readonly header: BillHeader
}

/** The files of a bill. Its header carries them as a text. */
export class BillAttachments {
  /** What could not be read goes back as it came. */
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

/** Nothing, where the text is none of ours. */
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
