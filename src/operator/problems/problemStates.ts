import { codeTable, type CodeOf } from '@/core/blocks'

export const problemTypes = codeTable([
  { code: '0', text: 'bug' },
  { code: '1', text: '需求' },
  { code: '2', text: '操作问题' },
])
export type ProblemType = CodeOf<typeof problemTypes>

export const problemStates = codeTable([
  { code: '0', text: '未解决', color: 'danger' },
  { code: '1', text: '已解决', color: 'success' },
  { code: '2', text: '已规划', color: 'success' },
  { code: '3', text: '未规划', color: 'warning' },
  { code: '4', text: '暂不做', color: 'danger' },
  { code: '5', text: '操作问题', color: 'warning' },
])
export type ProblemState = CodeOf<typeof problemStates>

/** The state in which a type starts, and those that it allows. */
const statesOf: Partial<Record<string, { first: ProblemState; all: ProblemState[] }>> = {
  0: { first: '0', all: ['0', '1'] },
  1: { first: '3', all: ['2', '3', '4'] },
  2: { first: '5', all: ['5'] },
}

export const firstState = (type: ProblemType) => statesOf[type]!.first
/** Without a type, or with one that isn't known, all states. */
export const stateChoices = (type: string) =>
  problemStates.options.filter(({ value }) => statesOf[type]?.all.includes(value) ?? true)
