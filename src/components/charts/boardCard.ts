/** The properties that all cards of the boards share. */
export interface BoardCardProps {
  title?: string
  /** The codes of the periods on offer. */
  select?: readonly number[]
  /** The code of the chosen period. */
  selectIndex?: number
  /** The text of the button below the card. Without it there is no button. */
  moreText?: string
  /** Whether the figures are being loaded, are there or failed to come. Left out, they are there. */
  state?: CardState
}

export type CardState = 'loading' | 'there' | 'failed'
