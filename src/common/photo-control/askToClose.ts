import { ask } from '@/core/feedback'

export const askToClose = () => ask('可能有未保存的数据，确定要关闭吗', { title: '温馨提示' })

/** Before other slots take the place of ones that were edited. */
export const askToDrop = () => ask('当前档期有未保存的修改，确定要放弃吗', { title: '温馨提示' })
