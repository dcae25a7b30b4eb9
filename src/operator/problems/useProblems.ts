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
export const useProblems = () =>
  usePagedList({ load: loadProblems, defaults: blankQuery, keeps: ['pageOnSearch', 'pageOnSize'] })

export type Problems = ReturnType<typeof useProblems>
