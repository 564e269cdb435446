declare module 'virtual:glyphs' {
  /** SVG path data of every glyph by its name. That of a glyph to be filled begins with a blank. */
  const shapes: Record<string, string>
  export default shapes
}
