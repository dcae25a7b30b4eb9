import { usePagedList } from '@/core/blocks'
import { loadProblems, type ProblemQuery } from './problems.api'

const blankQuery = (): ProblemQuery => ({
  storeId: '',
  serverId: '',
  moduleId: '',
  createrId: '',
  question: '',
  type: '',
  status: '',
  finishStartTime: '',
  finishEndTime: '',
  createStartTime: '',
  createEndTime: '',
  updateStartTime: '',
  updateEndTime: '',
})

/** The problems that the operator's staff have noted. */
export function useProblems() {
  const list = usePagedList({ load: loadProblems, defaults: blankQuery })
  return list
}

export type Problems = ReturnType<typeof useProblems>
