import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { Plugin } from 'vite'
import { glyphNames } from './glyph-names.ts'

const VIRTUAL = 'virtual:glyph-sheet'
const RESOLVED = '\0' + VIRTUAL
const DEV_PATH = 'glyphs.svg'

const FILLED = 'fill="currentColor"'
const OUTLINE = 'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'

const packageRoot = dirname(createRequire(import.meta.url).resolve('@tabler/icons/package.json'))

/** The drawing commands of one shape, without the frame and the empty background that every file has. */
function shape(glyph: string, file: string) {
  const filled = file.endsWith('-filled')
  const path = join(packageRoot, 'icons', filled ? 'filled' : 'outline', `${file.replace(/-filled$/, '')}.svg`)
  if (!existsSync(path)) {
    throw new Error(`Glyph "${glyph}": the icon package has no shape "${file}". Choose another one in build/glyph-names.ts.`)
  }
  const drawing = readFileSync(path, 'utf8')
    .replace(/<!--[\s\S]*?-->/g, '')
    .replace(/^[\s\S]*?<svg[^>]*>|<\/svg>\s*$/g, '')
    .replace(/<path stroke="none" d="M0 0h24v24H0z" fill="none"\s*\/>/, '')
    .replace(/\s*\n\s*/g, '')
  return { drawing, paint: filled ? FILLED : OUTLINE }
}

/** One picture holding every glyph as a symbol named after it. The icon package's licence travels with it. */
export function drawGlyphSheet(names: Record<string, string> = glyphNames) {
  const symbols = Object.entries(names).map(([glyph, file]) => {
    const { drawing, paint } = shape(glyph, file)
    return `<symbol id="${glyph}" viewBox="0 0 24 24" ${paint}>${drawing}</symbol>`
  })
  const licence = readFileSync(join(packageRoot, 'LICENSE'), 'utf8').trim()
  return `<svg xmlns="http://www.w3.org/2000/svg">\n<!--\n${licence}\n-->\n${symbols.join('\n')}\n</svg>\n`
}

/**
 * Gives `virtual:glyph-sheet`, the address of the glyph picture. The shapes stay out of the scripts and styles:
 * the browser fetches the picture with the first icon and keeps it.
 */
export function glyphSheet(): Plugin {
  let base = '/'
  let building = false

  return {
    name: 'glyph-sheet',

    configResolved(config) {
      base = config.base
      building = config.command === 'build'
    },

    resolveId(id) {
      if (id === VIRTUAL) return RESOLVED
    },

    load(id) {
      if (id !== RESOLVED) return
      if (!building) return `export default ${JSON.stringify(base + DEV_PATH)}`
      const file = this.emitFile({ type: 'asset', name: 'glyphs.svg', source: drawGlyphSheet() })
      return `export default import.meta.ROLLUP_FILE_URL_${file}`
    },

    configureServer(server) {
      server.middlewares.use(base + DEV_PATH, (_request, response) => {
        response.setHeader('Content-Type', 'image/svg+xml')
        response.end(drawGlyphSheet())
      })
    },
  }
}
