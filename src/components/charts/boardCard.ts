/** The properties that all cards of the boards share. */
export interface BoardCardProps {
  title?: string
  /** The codes of the periods on offer. */
  select?: readonly number[]
  /** The code of the chosen period. */
  selectIndex?: number
  /** The text of the button below the card. Without it there is no button. */
  moreText?: string
  /** How far the figures have come; left out, they are there. */
  state?: CardState
}

export type CardState = 'loading' | 'there' | 'failed'
