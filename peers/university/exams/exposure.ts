import type { Question } from '../questions/records'

type Line = Pick<Question, 'type' | 'stem' | 'choices' | 'answer'>

const apertures = [1.4, 2, 2.8, 4, 5.6, 8, 11, 16]
const speeds = [8, 15, 30, 60, 125, 250, 500, 1000]
const sensitivities = [100, 200, 400, 800, 1600, 3200, 6400, 12800]
const steps = [1, 2, 3, 4, 5, 6, 7]

const pairs = steps.flatMap((from) => steps.filter((to) => to >= from).map((to) => [from - 1, to] as const))
const between = (from: number, to: number) => {
  const offered = [...new Set([to - from, ...steps])].slice(0, 4).toSorted((one, other) => one - other)
  const choices = JSON.stringify(Object.fromEntries(offered.map((one, place) => ['ABCD'[place], `${one} 档`])))
  return { type: 0, choices, answer: 'ABCD'[offered.indexOf(to - from)]! }
}

/** 120 questions that whoever handles a camera answers in their sleep. */
export const exposureQuestions: Line[] = [
  ...pairs.map(([from, to]) => ({
    stem: `光圈从 f/${apertures[from]} 收到 f/${apertures[to]}，进光量减少几档？`,
    ...between(from, to),
  })),
  ...pairs.map(([from, to]) => ({
    stem: `快门从 1/${speeds[from]} 秒调到 1/${speeds[to]} 秒，曝光减少几档？`,
    ...between(from, to),
  })),
  ...pairs.map(([from, to]) => ({
    stem: `感光度从 ${sensitivities[from]} 提到 ${sensitivities[to]}，画面变亮几档？`,
    ...between(from, to),
  })),
  ...[0, 1, 2, 3, 4, 5].flatMap((aperture) =>
    [2, 3, 4, 5, 6, 7].map((speed) => {
      const isSame = (aperture + speed) % 3 !== 0
      const other = speeds[speed - (isSame ? 1 : 2)]
      return {
        type: 2,
        stem: `f/${apertures[aperture]}、1/${speeds[speed]} 秒与 f/${apertures[aperture + 1]}、1/${other} 秒曝光相同。`,
        choices: '',
        answer: isSame ? '正确' : '错误',
      }
    }),
  ),
]
