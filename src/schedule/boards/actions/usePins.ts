import { runAction, useAnswer, type MenuEntry } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { Month } from '../useMonth'
import { deletePin, savePin } from './actions.api'

/** The notes on the days of a month. */
export function usePins(month: Month) {
  const noteOf = (day: string) => month.days.get(day)?.markContent ?? ''
  const editText = (day: string) => (noteOf(day) ? '编辑图钉' : '添加图钉')

  async function readAgain(day: string): Promise<CallResult<string>> {
    await month.refresh()
    return month.failed ? { ok: false, why: 'failed', msg: '' } : { ok: true, data: noteOf(day), msg: '' }
  }

  const askNote = useAnswer(() => import('@/core/blocks/NoteDialog.vue'))
  async function edit(day: string) {
    const isSaved = await askNote({
      title: `${editText(day)}：${day}`,
      label: '图钉内容',
      text: noteOf(day),
      missingText: '请输入图钉内容',
      read: () => readAgain(day),
      save: (text: string) => savePin(day, text),
    })
    if (isSaved) await month.reload()
  }

  const remove = (day: string) =>
    runAction({
      ask: '此操作将删除图钉, 是否继续?',
      declinedText: '已取消',
      send: () => deletePin(day),
      okText: true,
      after: month.reload,
    })

  const menuOf = (day: string): MenuEntry[] => [
    { text: editText(day), run: () => edit(day) },
    ...(noteOf(day) ? [{ text: '删除图钉', run: () => remove(day) }] : []),
  ]

  return { edit, menuOf }
}
