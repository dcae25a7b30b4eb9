import { computed, reactive, ref, watch } from 'vue'
import { chipOf, chosenDays, quickChips } from '@/common/reports'
import { useList, useShown } from '@/core/blocks'
import { useAnalysis } from '../useAnalysis'
import { decisionBlocks, type DecisionBlock } from './blocks'
import { loadDecision, type DecisionQuery } from './decisions.api'

type Quick = keyof typeof quickChips
const daysOf = (choice: Quick) => {
  const { start: startDate, end: endDate } = chosenDays({ choice, start: '', end: '' }, quickChips)
  return { startDate, endDate }
}

/** What an average is one of: a day, a week, or the days themselves. */
export function unitOf({ startDate: start, endDate: end }: Pick<DecisionQuery, 'startDate' | 'endDate'>) {
  if (!start) return ''
  const chip = chipOf({ choice: '', start, end }, quickChips) as Quick | undefined
  return chip ? quickChips[chip].unit : `（${start}-${end}）`
}

function useBlock(block: DecisionBlock, isSeen: () => boolean) {
  const analysis = useAnalysis(block.defaults)
  Object.assign(analysis.query, daysOf('yesterday'))
  analysis.search()
  /** Of an order's selections the last one counts alone. */
  const isLastChooseAchievement = ref(1)
  const tables = block.tables.map((table) => {
    const own = () => (table.hasLastChoice ? { isLastChooseAchievement: isLastChooseAchievement.value } : {})
    const list = useList(() => loadDecision(table.path, { ...analysis.asked, ...own() }), {
      when: isSeen,
      about: () => [analysis.searches, own()],
    })
    return { ...table, list }
  })
  return reactive({ ...block, analysis, tables, isLastChooseAchievement })
}
export type ShownBlock = ReturnType<typeof useBlock>

/** The analyses that the user may see, each with its own search; a quick period goes for all of them. */
export function useDecisions() {
  const { can } = useShown()
  const all = decisionBlocks.map((block) => useBlock(block, () => can(block.flag)))
  const blocks = computed(() => all.filter(({ flag }) => can(flag)))

  /** The quick period that is marked: until no analysis has a period any more, or one is reset. */
  const chosen = ref('yesterday')
  watch(
    () => blocks.value.every(({ analysis }) => !analysis.query.startDate),
    (hasNone) => {
      if (hasNone) chosen.value = ''
    },
  )
  const searchAll = () => blocks.value.forEach(({ analysis }) => analysis.search())
  function choosePeriod(choice: string) {
    chosen.value = choice
    for (const { analysis } of all) Object.assign(analysis.query, daysOf(choice as Quick))
    searchAll()
  }
  function reset(block: ShownBlock) {
    chosen.value = ''
    block.isLastChooseAchievement = 1
    block.analysis.reset()
  }

  return { blocks, chosen, choosePeriod, searchAll, reset }
}
