import { onTestFinished, expect, test, vi } from 'vitest'
import { openScreen, openStudio } from '@test/screen'
import { areas } from '@/areas'

type Change = (data: unknown) => unknown

/** Every field that isn't an id, at any depth. */
const withoutFields =
  (isDropped: (value: unknown) => boolean): Change =>
  (data) =>
    JSON.parse(JSON.stringify(data), (name, value: unknown) =>
      /^\d*$|id$/i.test(name) || !isDropped(value) ? value : null,
    )

const nothing: Change = () => null
const noLists = withoutFields(Array.isArray)
const noValues = withoutFields((value) => typeof value !== 'object')

test.each([
  [
    'no data',
    nothing,
    [
      '/home',
      '/productLine/addProduct',
      '/groupStaffList',
      '/storeData',
      '/takenControl',
      '/supportCenter?customerId=12',
      '/articlDetile?id=3',
    ],
  ],
  [
    'no lists within',
    noLists,
    ['/home', '/leadTargets', '/activityList', '/hupeng', '/foresightEdit?activityId=7&orderId=1'],
  ],
  ['no values', noValues, ['/takenControl', '/dayTables', '/derivedRecord']],
] as const)('screens stand when the services send %s', async (_title, change, paths) => {
  const studio = openStudio()
  studio.answer(/./, async ({ url, method, headers, text }) => {
    const reply = await studio.app.request(url, { method, headers, body: text || undefined })
    if (!reply.headers.get('content-type')?.includes('json')) return reply
    const envelope = (await reply.json()) as { data: unknown }
    return Response.json({ ...envelope, data: change(envelope.data) })
  })
  const problems: string[] = []
  // components warn of many a missing text; only what throws leaves a screen broken
  const note = (...said: unknown[]) =>
    said.forEach((part) => part instanceof TypeError && problems.push(part.stack ?? part.message))
  const spies = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')].map((spy) => spy.mockImplementation(note))
  onTestFinished(() => spies.forEach((spy) => spy.mockRestore()))
  for (const route of paths) {
    const { close } = await openScreen(areas.screens, { route })
    expect(problems, route).toEqual([])
    close()
  }
})
