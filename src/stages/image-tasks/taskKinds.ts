import { asTexts } from '@/core/blocks'
import { photoStages, taskStates, taskTypes } from '@facts/photos'
import type { ImageTask } from './imageTasks.api'

export const queues = asTexts(taskTypes)
export const finishedTab = '3'
type Queue = (typeof queues)[keyof typeof queues]

export const taskTabs = [
  { value: queues.import, label: '导入队列' },
  { value: queues.sync, label: '同步队列' },
  { value: queues.push, label: '上传队列' },
  { value: finishedTab, label: '已完成' },
]

const stageWords = ['原片', '初修', '选片', '精修', '设计']

/** By `importStatus`. */
const stateTexts: Record<Queue, string[]> = {
  [queues.import]: ['未开始', '导入中', '', '导入完成', '导入失败'],
  [queues.push]: ['未开始', '上传中', '等待上传', '上传完成', '上传失败'],
  [queues.sync]: ['等待同步', '同步中', '', '同步完成', ''],
}

const queueOf = ({ type }: Pick<ImageTask, 'type'>) => String(type ?? queues.import) as Queue

export function stateText(task: ImageTask) {
  const text = stateTexts[queueOf(task)]?.[task.importStatus] ?? ''
  const namesStage = queueOf(task) === queues.push && task.importStatus === taskStates.waiting && task.stageName
  return namesStage ? `${text}(${task.stageName})` : text
}

export function kindText(task: Pick<ImageTask, 'type' | 'status' | 'pushType'>) {
  const stage = stageWords[task.status] ?? ''
  if (queueOf(task) !== queues.push) return (queueOf(task) === queues.sync ? '同步' : '导入') + stage
  const way = task.pushType ? '自动' : '手动'
  return task.status === photoStages.select ? way + stage : `${stage}${way}上传云端`
}

export const isWaiting = (task: ImageTask) =>
  task.importStatus === taskStates.waiting ||
  (task.importStatus === taskStates.waitingForCloud && queueOf(task) === queues.push)

/** What can be searched for: every stage that imports, in every queue, and pushes by hand apart from the others. */
export const taskKinds = [queues.import, queues.sync, queues.push].flatMap((queue) =>
  [0, 1, 3, 4].flatMap((status) =>
    (queue === queues.push ? [0, 1] : [0]).map((pushType) => ({
      value: [queue, status, pushType].join('_'),
      label: kindText({ type: Number(queue), status, pushType }),
      filter: { type: queue as string, status, pushType },
    })),
  ),
)

export const taskFilterOf = (kind: string | undefined) => taskKinds.find(({ value }) => value === kind)?.filter

export const kindsOf = (tab: string) => taskKinds.filter(({ filter }) => tab === finishedTab || filter.type === tab)

/** The kind of another tab that is about the same stage. */
export function kindOnTab(kind: string | undefined, tab: string) {
  const offered = kindsOf(tab)
  const status = taskFilterOf(kind)?.status
  return (offered.find(({ value }) => value === kind) ?? offered.find(({ filter }) => filter.status === status))?.value
}
