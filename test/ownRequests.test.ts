import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { areas } from '../peers/areas'
import type { Service } from '../peers/common/area'
import { readTold } from '../peers/kernel/told'
import { services } from '../peers/services'
import { knownAnswers } from '../peers/told'

test('whoever runs the servers can read of every request that the client has invented', () => {
  const told = readTold(knownAnswers)
  const own = areas.flatMap(({ endpoints = {} }) =>
    Object.entries(endpoints).flatMap(([service, list]) =>
      list
        .map(
          ({ method, path }) =>
            `${method.toUpperCase()} ${services[service as Service].address}/${path.replace(/^\//, '')}`,
        )
        .filter((request) => !told(request.split(' ')[1]!)),
    ),
  )
  const [, requests = ''] = readFileSync('docs/own-requests.md', 'utf8').split(/^## /m)
  const listed = [...requests.matchAll(/^- `([A-Z]+ [^`]+)`/gm)].map(([, request]) => request!)
  expect(listed.toSorted()).toEqual(own.toSorted())
})
