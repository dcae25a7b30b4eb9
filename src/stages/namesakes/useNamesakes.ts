import { onScopeDispose } from 'vue'
import type { RoundKey } from '@/common/rounds'
import { useAnswer } from '@/core/blocks'
import { notify } from '@/core/feedback'
import { loadQuestions } from './namesakes.api'

interface Shot extends RoundKey {
  customerName: string
}

/** What takes the notice of each stage of a round away: once it is answered, wherever, or the next import's counts more. */
const notices = new Map<string, () => void>()
const withdraw = (key: string) => notices.get(key)?.()

/**
 * What the studio couldn't tell of imported photos that bear the names of others: whether they are their corrections.
 * All of them are there, so it is asked afterwards, whoever sent them and by whichever way. `settled` runs once staff
 * have answered.
 */
export function useNamesakes(stage: () => number, settled: () => unknown) {
  const open = useAnswer(() => import('./NamesakesDialog.vue'))
  const told = new Set<string>()
  // whoever signs in next has nothing to do with them
  onScopeDispose(() => told.forEach(withdraw))

  async function settle({ orderId, growNum, customerName }: Shot) {
    withdraw([orderId, growNum, stage()].join())
    await open({ place: { orderId, growNum, status: stage() }, customerName })
    await settled()
  }

  /** After an import: says so if there is something to ask. `show` brings the screen in sight that asks it. */
  async function tell(shot: Shot, show: () => Promise<unknown>) {
    const { orderId, growNum, customerName } = shot
    const found = await loadQuestions({ orderId, growNum, status: stage() }, { quiet: true })
    if (!found.ok || !found.data.length) return
    const key = [orderId, growNum, stage()].join()
    withdraw(key)
    const close = notify(
      `${customerName}：${found.data.length}张照片与已有照片同名`,
      '它们已另外保存，没有覆盖同名的照片。点击这里确认是不是修改后的照片。',
      {
        type: 'warning',
        onClick: () => void show().then(() => settle(shot)),
      },
    )
    notices.set(key, close)
    told.add(key)
  }

  return { settle, tell }
}
