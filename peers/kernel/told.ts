/** Names with what lies below them; one with nothing is a plain value, or a list of these. */
interface Fields extends Map<string, Fields> {}

const everything = '*'
/** Behind the name of a field that holds more of what it stands in: a tree. */
const sameAgain = '+'
const parts = (path: string) => path.replace(/%20$/, '').split('/').filter(Boolean)
const varies = (part: string) => part.startsWith(':')

/** `data(content(id name children+) totalElements)` */
function fieldsOf(text: string) {
  const whole: Fields = new Map()
  const open = [whole]
  let last = whole
  for (const [word] of text.matchAll(/[^\s()]+|[()]/g)) {
    if (word === '(') open.push(last)
    else if (word === ')') open.pop()
    else if (word.endsWith(sameAgain)) open.at(-1)!.set(word.slice(0, -sameAgain.length), open.at(-1)!)
    else {
      last = open.at(-1)!.get(word) ?? new Map()
      open.at(-1)!.set(word, last)
    }
  }
  return whole
}

function cut(value: unknown, fields: Fields): unknown {
  if (fields.has(everything) || value === null || typeof value !== 'object') return value
  if (Array.isArray(value)) return value.map((one) => cut(one, fields))
  const known = Object.entries(value).filter(([name]) => fields.has(name))
  return Object.fromEntries(known.map(([name, inner]) => [name, cut(inner, fields.get(name)!)]))
}

/**
 * Reads a table of what services are known to answer: an address a line, `:` for a part that varies, and behind it the
 * fields beside code and message. Gives the fields of an address; nothing where it isn't in the table.
 */
export function readFields(table: string) {
  const lines = table.split('\n').filter(Boolean)
  const told = lines.map((line) => {
    const [path = '', fields = ''] = line.split(/\s+(.*)/)
    return { path: parts(path), fields }
  })
  const fits = (part: string, other: string) => part === other || varies(part) || varies(other)
  /** A service may answer for another one, below a folder of that name. */
  const isMeant = (asked: string[]) => (one: { path: string[] }) => {
    const own = asked.slice(-one.path.length)
    // what varies at the end of an asked path would fit any short one
    return (
      own[0] === one.path[0] &&
      own.length === one.path.length &&
      own.every((part, place) => fits(part, one.path[place]!))
    )
  }
  return (path: string) => {
    const answers = told.filter(isMeant(parts(path)))
    return answers.length ? fieldsOf(['code msg errorCode', ...answers.map((one) => one.fields)].join(' ')) : undefined
  }
}

type Cut = ((envelope: object) => object) | undefined
/** Read again by every studio that a test opens. */
let latest: { table: string; cuts: (path: string) => Cut } | undefined

/** Gives what makes an answer hold no more than such a table tells; nothing for an address that isn't in it. */
export function readTold(table: string) {
  if (latest?.table === table) return latest.cuts
  const fieldsAt = readFields(table)
  const known = new Map<string, Cut>()
  function cuts(path: string) {
    if (!known.has(path)) {
      const fields = fieldsAt(path)
      known.set(path, fields && ((envelope) => cut(envelope, fields) as object))
    }
    return known.get(path)
  }
  latest = { table, cuts }
  return cuts
}
