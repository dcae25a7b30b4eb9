import { expect, test } from 'vitest'
import { likeChosen } from './likeChosen'
import type { Answer, Question } from './namesakes.api'

type Named = Answer['newer']
const photo = (key: string, importId: number, camera: string, folder = '100CANON') =>
  ({ key, importId, camera, folder }) as Named
const asked = (newer: Named, ...earlier: Named[]) => ({ newer, earlier }) as Question

const corrected = { newer: photo('1 new', 9, 'R5 01'), corrected: photo('1 of 甲', 1, 'R5 01') }

test.each([
  ['the one of the same camera', [photo('2 of 乙', 2, 'R5 02'), photo('2 of 甲', 1, 'R5 01')], '2 of 甲'],
  ["the other photographer's alone", [photo('2 of 乙', 2, 'R5 02')], undefined],
  ['two of the same camera, one in the same folder', [photo('a', 1, 'R5 01', '湖边'), photo('b', 1, 'R5 01')], 'b'],
  ['two that nothing tells apart', [photo('a', 1, 'R5 01'), photo('b', 1, 'R5 01')], undefined],
])('of earlier photos that are %s, a further question takes what was meant', (_, earlier, meant) => {
  const [answer] = likeChosen(corrected, [asked(photo('2 new', 9, 'R5 01'), ...earlier)])
  expect(answer?.corrected?.key).toBe(meant)
})

test("a colleague's new photos aren't corrections because one's own are; what stays apart stays whoever has brought it", () => {
  const other = asked(photo('2 new', 8, 'R5 02'), photo('2 of 甲', 1, 'R5 01'))
  expect(likeChosen(corrected, [other])).toEqual([])
  expect(likeChosen({ newer: corrected.newer }, [other])).toEqual([{ newer: other.newer }])
})
