import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { askStudio } from '@test/askStudio'
import { demoAccounts } from '../peers/common/organisation/records'
import { flagsOf } from '../peers/common/organisation/shownMenu'

/** Asked for by name, or worn as a class by what the permission rules hide. */
const asked = /\b(?:can|isDenied)\('(\w+)'|\b(?:right|deniedBy): '(\w+)'/g
const quoted = /['"\s](\w+_\w+)(?=['"\s])/g

test('no button waits for a right that nobody can have', () => {
  const { records } = askStudio()
  const { account } = demoAccounts[0]!
  const flags = flagsOf(records, records.collection('clerks').where({ account })[0]!)
  const pages = new Set(Object.keys(flags).map((flag) => flag.split('_')[0]))
  const unknown = readdirSync('src', { recursive: true, encoding: 'utf8' }).flatMap((name) => {
    if (!/\.(ts|vue)$/.test(name) || /^core|test\.ts$/.test(name)) return []
    const code = readFileSync(`src/${name}`, 'utf8')
    const byName = [...code.matchAll(asked)].map(([, one, other]) => (one ?? other)!)
    const ofPages = [...code.matchAll(quoted)].map(([, flag]) => flag!).filter((flag) => pages.has(flag.split('_')[0]))
    return [...byName, ...ofPages].filter((flag) => !(flag in flags)).map((flag) => `${name}: ${flag}`)
  })
  expect(unknown).toEqual([])
})
