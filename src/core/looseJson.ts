/** Each match takes a whole word, or the rest after a quote that is never closed: looking at it again from each of its letters on takes seconds. */
const token = /"(?:[^"\\]|\\.)*"|'((?:[^'\\]|\\.)*)'|["'].*|([\p{L}_$][\p{L}\p{N}_$]*)(\s*:)?|,(?=\s*[}\]])/gsu
const escaped: Record<string, string> = { '"': '\\"', '\\\'': '\'' }

/**
 * Reads JSON that may be written loosely: names without quotes, texts in single quotes or over
 * several lines, commas before a closing bracket. Throws a `SyntaxError` at anything else.
 */
export function parseLooseJson(text: string): unknown {
  // Line breaks and the like mean nothing between the values and are not allowed inside a text.
  const strict = text.replace(/\s/g, ' ').replace(token, (whole, quoted?: string, name?: string, colon?: string) => {
    if (quoted !== undefined) return `"${quoted.replace(/\\.|"/g, part => escaped[part] ?? part)}"`
    if (name && colon) return `"${name}"${colon}`
    return whole === ',' ? '' : whole
  })
  return JSON.parse(strict)
}
