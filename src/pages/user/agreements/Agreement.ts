/** A legal text. Line breaks count: numbered points start on lines of their own. */
export interface Agreement {
  title: string
  opening: string[]
  sections: { heading: string, body: string }[]
}
