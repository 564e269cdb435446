/** What all cards of the boards are told. */
export interface BoardCardProps {
  title?: string
  /** The codes of the periods on offer. */
  select?: readonly number[]
  /** The code of the chosen one. */
  selectIndex?: number
  /** Of the link below; none without. */
  moreText?: string
  /** Whether the figures are here. Without it they are. */
  state?: CardState
}

export type CardState = 'loading' | 'there' | 'failed'
