import { useContent } from '@/common/content'
import { processProblem, type Processing, type ProblemRow } from './problems.api'
import { newBug, problemStates, problemTypes } from './problemStates'
import type { Problems } from './useProblems'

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
      // a system has modules of its own, and a type its states
      together: {
        place: ['serverId', 'serverName', 'moduleId', 'moduleName'],
        progress: ['type', 'status'],
      },
      labels: { place: '系统/模块', progress: '类型和状态', remark: '备注', finishTime: '完成时间' },
      texts: {
        place: ({ serverName, moduleName }: Processing) => [serverName, moduleName].filter(Boolean).join('/'),
        progress: ({ type, status }: Processing) =>
          [...new Set([problemTypes.text(type), problemStates.text(status)])].join('/'),
      },
      save: processProblem,
      okText: '提交成功',
    },
  }).dialog
}
