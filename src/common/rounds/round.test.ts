import { expect, test } from 'vitest'
import { meantSpot, roundOf } from './round'

const key = { orderId: 4, growNum: 2 }
const [early, late] = ['2027-03-08 09:00:00', '2027-03-09 09:00:00']

test('a round that is told flat, with one date for each spot, still says which visit comes next', () => {
  const photoArranges = [late, early].map((photographerDate, id) => ({ id: id + 1, photographerDate }))
  const round = roundOf(key, { photoArranges } as never)
  expect(round).toMatchObject({ ...key, scenicPhotoArrangeInfos: [], selectners: [] })
  expect(meantSpot(round.photoArranges)?.id).toBe(2)
})

test.each([[undefined], [null], [[]]])(
  'a round that is told with lists of staff, and flat as %j, is flat as well',
  (flat) => {
    const photoArrange = { id: 1, photoStoreId: 3, photographerStartDate: early }
    const photographerClerks = [{ clerkId: 6, clerkName: '何嘉树' }]
    const scenicPhotoArrangeInfos = [{ photoArrange, photographerClerks }]
    const orderArrangeControl = { ...key, id: 9, refinerDate: late }
    const arrangeControlInfo = { orderArrangeControl, refinerClerks: photographerClerks }
    const { photoArranges, ...round } = roundOf(key, {
      scenicPhotoArrangeInfos,
      arrangeControlInfo,
      photoArranges: flat,
    } as never)
    // what is saved anew names all of it
    expect(round).toMatchObject({ id: 9, refinerId: 6, refinerDate: late, designerId: '' })
    expect(photoArranges).toMatchObject([
      { ...photoArrange, photographerDate: early, photographerId: 6, photographer: '何嘉树', dresserId: '' },
    ])
  },
)
