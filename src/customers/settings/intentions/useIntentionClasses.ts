import { computed, ref, type ShallowRef } from 'vue'
import { hasAllFiles, reloadOptions, runAction, runDelete, useList, useOptions, useRecord } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { alreadyDone, notSent, type CallResult } from '@/core/request'
import { dictEntries, dictTypes, loadIntentions, searchChoices } from '../../choices'
import { customersWith } from '../sparing'
import { useDraft } from '../useDraft'
import {
  classAfter,
  classesToSend,
  isLettered,
  keyOf,
  objectionTo,
  origins,
  readClasses,
  withIds,
  type IntentionClass,
} from './intentionClasses'
import { saveIntentionClasses } from './intentionClasses.api'

/** Those in `fields` are saved only once all that is typed there can be. */
export function useIntentionClasses(fields: Readonly<ShallowRef<Element | null>>) {
  const shotTypes = useOptions(dictEntries, dictTypes.shotType)
  const chosenId = ref<number>()
  const shotType = computed(() => shotTypes.items.find(({ id }) => id === chosenId.value) ?? shotTypes.items[0])

  const list = useList(() => loadIntentions(shotType.value!.id), {
    when: () => shotType.value,
    about: () => shotType.value?.id,
  })
  const draft = useDraft(list, (stored) => readClasses(stored, shotType.value?.dictCode), {
    labels: { description: '描述', changePeriod: '转换周期', followDay: '跟进次数', '': '意向等级' },
    idOf: keyOf,
    ownIdOf: (one: Partial<IntentionClass>) => keyOf(one) || one.letter,
  })
  const { draft: classes, isChanged } = draft
  const lettered = computed(() => classes.value.filter(isLettered))
  const noDate = computed(() => classes.value.at(-1)!)

  const add = () => classes.value.splice(-1, 0, classAfter(lettered.value.at(-1)!))

  const searched = useRecord(searchChoices)
  function remove(intention: IntentionClass) {
    const { id, letter } = intention
    // customers are searched by letter, under numbers that the service gives to them
    const numbers = searched.value?.intentionList?.filter(({ name }) => name.startsWith(letter)) ?? []
    const condition = { intentionDegreeList: numbers.map((one) => one.id), shotTypeList: [shotType.value!.id] }
    return runDelete({
      atOnce: true,
      loss: id && numbers.length ? () => customersWith(`${letter}类`, condition) : undefined,
      async send() {
        intention.canBeDelete = origins.deleted // until the classes are saved
        return alreadyDone
      },
    })
  }

  async function send(whole: IntentionClass[]): Promise<CallResult<unknown>> {
    const objection = objectionTo(whole)
    if (!objection) return saveIntentionClasses(classesToSend(withIds(whole, list.rows), shotType.value!.id))
    toast.warning(objection)
    return notSent
  }
  const save = async () =>
    (await hasAllFiles(() => fields.value)) &&
    runAction({
      send: () => draft.save(send),
      after: () => reloadOptions(searchChoices),
    })

  /** Another shot type comes only after changed classes have been saved. */
  let leaving: Promise<boolean> | undefined
  async function choose(id: number) {
    const mayLeave = await (leaving ??= isChanged.value ? save() : Promise.resolve(true))
    leaving = undefined
    if (mayLeave) chosenId.value = id
  }

  return { shotTypes, shotType, choose, list, lettered, noDate, isChanged, add, remove, save }
}
