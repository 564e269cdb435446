/** A member of staff; one with a password hash is an operator of the client. */
export interface Staff {
  cid: number
  ccode: string
  cfullname: string
  username: string
  cellphone: string
  passwordhash: string
  deleted: number
  administrator: boolean
  powers: Record<number, number[]>
  /** Stands for the password on a phone that stays signed in. */
  pwdsigns: Set<string>
}
