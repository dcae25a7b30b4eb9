import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { areas } from '../peers/areas'
import type { Service } from '../peers/common/area'
import { readFields } from '../peers/kernel/told'
import { services } from '../peers/services'
import { knownAnswers } from '../peers/told'

const fieldsAt = readFields(knownAnswers)
const requests = areas.flatMap(({ endpoints = {} }) =>
  Object.entries(endpoints).flatMap(([service, list]) =>
    list.map(
      ({ method, path }) =>
        `${method.toUpperCase()} ${services[service as Service].address}/${path.replace(/^\//, '')}`,
    ),
  ),
)
const answerTo = (request: string) => fieldsAt(request.split(' ')[1]!)

/** What a section of the document lists. */
const listed = (section: string) => {
  const [, text = ''] = readFileSync('docs/own-requests.md', 'utf8').split(`\n## ${section}\n`)
  const [own = ''] = text.split('\n## ')
  return [...own.matchAll(/`([A-Z]+ \/[^`]+)`/g)].map(([, request]) => request!).toSorted()
}

test('whoever runs the servers can read of every request that the client has invented', () => {
  expect(listed('Requests')).toEqual(requests.filter((request) => !answerTo(request)).toSorted())
})

type Answer = NonNullable<ReturnType<typeof answerTo>>
/** Whether anything below a field is unnamed; an answer that is so itself is a file. */
const holdsUnnamed = (fields: Answer, above: Answer[] = []): boolean =>
  [...fields.values()].some(
    (inner) => inner.has('*') || (!above.includes(inner) && holdsUnnamed(inner, [...above, inner])),
  )

test('and what the client reads where nobody has named the fields of an answer', () => {
  const unnamed = requests.filter((request) => holdsUnnamed(answerTo(request) ?? new Map()))
  expect(listed('Rows')).toEqual(unnamed.toSorted())
})
