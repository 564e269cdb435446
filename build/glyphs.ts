import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { Plugin } from 'vite'
import { glyphNames } from './glyph-names.ts'

const VIRTUAL = 'virtual:glyphs'
const RESOLVED = '\0' + VIRTUAL

const packageRoot = dirname(createRequire(import.meta.url).resolve('@tabler/icons/package.json'))

/** Path data by glyph. A filled shape begins with a blank, which path data allows; the others are lines. */
type GlyphShapes = Record<string, string>

/** Every drawing of the package is made of paths alone; the first one of an outline is its empty frame. */
function shape(glyph: string, file: string): string {
  const filled = file.endsWith('-filled')
  const path = join(packageRoot, 'icons', filled ? 'filled' : 'outline', `${file.replace(/-filled$/, '')}.svg`)
  if (!existsSync(path)) {
    throw new Error(`Glyph "${glyph}": the icon package has no shape "${file}". Choose another one in build/glyph-names.ts.`)
  }
  const paths = [...readFileSync(path, 'utf8').matchAll(/<path [^>]*?d="([^"]+)"/g)].map(match => match[1]!)
  return (filled ? ' ' : '') + paths.filter(d => d !== 'M0 0h24v24H0z').join('')
}

export function glyphShapes(names: Record<string, string> = glyphNames): GlyphShapes {
  return Object.fromEntries(Object.entries(names).map(([glyph, file]) => [glyph, shape(glyph, file)]))
}

/**
 * Gives `virtual:glyphs`, the shapes of all glyphs by name. It is a script of its own, which the app fetches after
 * drawing its first page. An SVG picture with all symbols would delay the first page with an icon by a tenth of a
 * second on a cheap phone.
 */
export function glyphs(): Plugin {
  return {
    name: 'glyphs',
    resolveId: id => id === VIRTUAL ? RESOLVED : undefined,
    load(id) {
      if (id !== RESOLVED) return
      return `export default JSON.parse(${JSON.stringify(JSON.stringify(glyphShapes()))})`
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'assets/glyphs-licence.txt', source: readFileSync(join(packageRoot, 'LICENSE'), 'utf8') })
    },
  }
}
