declare module 'virtual:glyphs' {
  /** Path data of every glyph by its name; that of a filled one begins with a blank. */
  const shapes: Record<string, string>
  export default shapes
}
