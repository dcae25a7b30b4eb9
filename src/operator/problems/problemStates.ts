import { codeTable, type CodeOf } from '@/core/blocks'

export const problemTypes = codeTable({
  bug: { code: '0', text: 'bug' },
  wish: { code: '1', text: '需求' },
  handling: { code: '2', text: '操作问题' },
})
export type ProblemType = CodeOf<typeof problemTypes>

export const problemStates = codeTable({
  unsolved: { code: '0', text: '未解决', color: 'danger' },
  solved: { code: '1', text: '已解决', color: 'success' },
  planned: { code: '2', text: '已规划', color: 'success' },
  unplanned: { code: '3', text: '未规划', color: 'warning' },
  putOff: { code: '4', text: '暂不做', color: 'danger' },
  handling: { code: '5', text: '操作问题', color: 'warning' },
})
export type ProblemState = CodeOf<typeof problemStates>

const { bug, wish, handling } = problemTypes.codes
const states = problemStates.codes

/** The state in which a type starts, and those that it allows. */
const statesOf: Partial<Record<string, { first: ProblemState; all: ProblemState[] }>> = {
  [bug]: { first: states.unsolved, all: [states.unsolved, states.solved] },
  [wish]: { first: states.unplanned, all: [states.planned, states.unplanned, states.putOff] },
  [handling]: { first: states.handling, all: [states.handling] },
}

export const firstState = (type: ProblemType) => statesOf[type]!.first
/** What a problem is unless somebody says otherwise. */
export const newBug = { type: bug, status: firstState(bug) }
/** Without a type, or with one that isn't known, all states. */
export const stateChoices = (type: string) =>
  problemStates.options.filter(({ value }) => statesOf[type]?.all.includes(value) ?? true)
