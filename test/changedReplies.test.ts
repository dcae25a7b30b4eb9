import { onTestFinished, expect, test, vi } from 'vitest'
import { areas } from '@/areas'
import { openScreen, openStudio, type Studio } from '@test/screen'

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

function changeReplies(studio: Studio, change: Change) {
  return studio.answer(/./, async ({ url, method, headers, text }) => {
    const reply = await studio.app.request(url, { method, headers, body: text || undefined })
    if (!reply.headers.get('content-type')?.includes('json')) return reply
    const envelope = (await reply.json()) as { data: unknown }
    return Response.json({ ...envelope, data: change(envelope.data) })
  })
}

test.each(['/storeOverview', '/customerSettings', '/takePhotos'])(
  '%s shows the same when all numbers come as texts',
  async (route) => {
    const studio = openStudio()
    async function look() {
      const { close, page } = await openScreen(areas.screens, { route })
      const shown = page.text()
      close()
      return shown
    }
    const shown = await look()
    changeReplies(studio, (data) =>
      JSON.parse(JSON.stringify(data), (_name, value: unknown) => (typeof value === 'number' ? String(value) : value)),
    )
    expect(await look()).toBe(shown)
  },
)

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
  changeReplies(studio, change)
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
