declare module 'virtual:glyph-sheet' {
  /** Address of the picture that holds every glyph as a symbol named after it. */
  const address: string
  export default address
}
