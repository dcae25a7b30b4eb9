import { useContent } from '@/common/content'
import { processProblem, type Processing, type ProblemRow } from './problems.api'
import { newBug, problemStates, problemTypes } from './problemStates'
import type { Problems } from './useProblems'

/** A system and its module have an id and a name each: colleagues' changes are told once. */
const unsaid = () => undefined

/** The form in which the operator's staff note what has become of a problem. */
export function useProcessing(list: Problems) {
  return useContent<ProblemRow, Processing>({
    what: '反馈',
    list,
    form: {
      blank: () => ({
        id: '',
        serverId: '',
        serverName: '',
        moduleId: '',
        moduleName: '',
        ...newBug,
        remark: '',
        finishTime: '',
      }),
      fromRow: ({ id, serverId, serverName, moduleId, moduleName, type, status, remark, finishTime }) => ({
        id,
        serverId: serverId ?? '',
        serverName,
        moduleId: moduleId ?? '',
        moduleName,
        type: String(type) as Processing['type'],
        status: String(status) as Processing['status'],
        remark: remark ?? '',
        finishTime: finishTime ?? '',
      }),
      labels: {
        serverId: '系统',
        serverName: '系统',
        moduleId: '模块',
        moduleName: '模块',
        type: '类型',
        status: '状态',
        remark: '备注',
        finishTime: '完成时间',
      },
      texts: {
        serverId: unsaid,
        serverName: unsaid,
        moduleId: unsaid,
        moduleName: unsaid,
        type: problemTypes.text,
        status: problemStates.text,
      },
      save: processProblem,
      okText: '提交成功',
    },
  }).dialog
}
