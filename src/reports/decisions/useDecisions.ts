import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { chipOf, chosenDays, quickChips, useAnalysis } from '@/common/reports'
import { useList, useNewDay, useShown, useToday } from '@/core/blocks'
import { decisionBlocks, type DecisionBlock } from './blocks'
import { loadDecision, type DecisionQuery } from './decisions.api'

type Quick = keyof typeof quickChips
const daysOf = (choice: Quick) => {
  const { start: startDate, end: endDate } = chosenDays({ choice, start: '', end: '' }, quickChips)
  return { startDate, endDate }
}
const yesterday = () => daysOf('yesterday')

/** What an average is one of: a day, a week, or the days themselves. */
export function unitOf({ startDate: start, endDate: end }: Pick<DecisionQuery, 'startDate' | 'endDate'>) {
  if (!start) return ''
  const chip = chipOf({ choice: '', start, end }, quickChips) as Quick | undefined
  return chip ? quickChips[chip].unit : `（${start}-${end}）`
}

function useBlock(block: DecisionBlock, isSeen: () => boolean) {
  const analysis = useAnalysis(block.defaults, { first: yesterday })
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

  /** The days that were chosen for all: until no analysis has a period any more, or one is reset. */
  const days = shallowRef<ReturnType<typeof daysOf> | undefined>(yesterday())
  useNewDay(yesterday, (renewed) => (days.value = renewed(days.value)))
  const day = useToday()
  /** The quick period that these days are by now. */
  const chosen = computed(() => {
    const { startDate: start = '', endDate: end = '' } = (day.value && days.value) || {}
    return chipOf({ choice: '', start, end }, quickChips) ?? ''
  })
  watch(
    () => blocks.value.every(({ analysis }) => !analysis.query.startDate),
    (hasNone) => {
      if (hasNone) days.value = undefined
    },
  )
  const searchAll = () => blocks.value.forEach(({ analysis }) => analysis.search())
  function choosePeriod(choice: string) {
    days.value = daysOf(choice as Quick)
    for (const { analysis } of all) Object.assign(analysis.query, days.value)
    searchAll()
  }
  function reset(block: ShownBlock) {
    days.value = undefined
    block.isLastChooseAchievement = 1
    block.analysis.reset()
  }

  return { blocks, chosen, choosePeriod, searchAll, reset }
}
