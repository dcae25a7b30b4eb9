import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/**
 * The classes by which screens lay out their parts without rules of their own, as far as a naming rule makes them:
 * `columnBetweenStart`, `width300`, `mt10`. A screen that wants them has the class `utilities`. Part of the build, not of
 * the page. Those that stand alone are in utilities.css.
 */

const scope = ':where(.utilities)'

const distributions = { Between: 'space-between', Start: 'flex-start', Round: 'space-around', Center: 'center' }
const crossings = { '': 'center', Start: 'flex-start', End: 'flex-end', Center: 'center' }

/** The names in use; each says direction, main axis (centred if it says nothing) and cross axis. */
const flexClasses =
  'between betweenStart betweenEnd start startStart round roundStart center column columnCenter columnCenterStart ' +
  'columnStartCenter columnStartStart columnBetween columnBetweenStart columnRoundStart'

function flexRule(name: string) {
  const [, column, main, cross] = /^(column)?(Between|Start|Round|Center)?(.*)$/i.exec(name)!
  const distribution = main ? `${main[0]!.toUpperCase()}${main.slice(1)}` : 'Center'
  return `${scope} .${name}{display:flex;flex-direction:${column ?? 'row'};justify-content:${
    distributions[distribution as keyof typeof distributions]
  };align-items:${crossings[cross as keyof typeof crossings]}}`
}

/** Pixel classes win over a screen's own rules, all others yield to them. */
const pixels = (value: number) => `${value}${value ? 'px' : ''}!important`
const percent = (value: number) => `${value}%`

const numberedClasses: [
  highest: number,
  step: number,
  write: (value: number) => string,
  properties: Record<string, string>,
][] = [
  [700, 1, pixels, { width: 'width', height: 'height' }],
  [200, 1, pixels, { left: 'left', right: 'right', top: 'top', bottom: 'bottom', line: 'line-height' }],
  [60, 1, pixels, { pd: 'padding', pt: 'padding-top', pb: 'padding-bottom', pl: 'padding-left', pr: 'padding-right' }],
  [60, 1, pixels, { mg: 'margin', mt: 'margin-top', mb: 'margin-bottom', ml: 'margin-left', mr: 'margin-right' }],
  [30, 1, pixels, { border_ra: 'border-radius', font: 'font-size' }],
  [100, 1, percent, { wid: 'width', hei: 'height' }],
  [10, 1, (value) => String(value / 10), { opacity: 'opacity' }],
  [1000, 100, String, { weight: 'font-weight' }],
]

function* allRules(): Generator<[name: string, rule: string]> {
  for (const name of flexClasses.split(' ')) yield [name, flexRule(name)]
  for (const [highest, step, write, properties] of numberedClasses) {
    for (const [start, property] of Object.entries(properties)) {
      for (let value = 0; value <= highest; value += step) {
        yield [start + value, `${scope} .${start}${value}{${property}:${write(value)}}`]
      }
    }
  }
}

/** Every word in the page's sources; a class has to stand there whole, not be put together. */
function wordsIn(folder: string) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => /\.(vue|ts)$/.test(name))
  return new Set(files.flatMap((name) => readFileSync(join(folder, name), 'utf8').match(/[\w-]+/g) ?? []))
}

/** Adds the rules to utilities.css: all of them in development, in a build those that the page uses. */
export function utilityClasses(sources: string): Plugin {
  let isBuild = false
  return {
    name: 'utility-classes',
    enforce: 'pre',
    configResolved(config) {
      isBuild = config.command === 'build'
    },
    transform(css, id) {
      if (!id.endsWith('/styles/utilities.css')) return undefined
      const used = isBuild && wordsIn(sources)
      const rules = [...allRules()].filter(([name]) => !used || used.has(name))
      return css + rules.map(([, rule]) => rule).join('\n')
    },
  }
}
