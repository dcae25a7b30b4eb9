import { computed, reactive } from 'vue'
import { runDelete, useList, useSingleSave, type Loss } from '../blocks'
import { askText, toast } from '../feedback'
import type { CallResult } from '../request'

type Id = number | string

/** An entry of a choice that the staff keep themselves. */
export interface DictionaryEntry {
  id: Id
  /** The name. */
  value: string
  /** 0: every store has the entry, and none can delete it. */
  storeId?: number
  /** 1: this one can't be deleted either. */
  isNotDel?: number | null
}

/** Staff can delete it; where the service doesn't say whose it is, it decides. */
export const isOwnEntry = ({ storeId, isNotDel }: Pick<DictionaryEntry, 'storeId' | 'isNotDel'>) =>
  storeId !== 0 && isNotDel !== 1

interface DictionaryOptions {
  load: () => Promise<CallResult<DictionaryEntry[] | null>>
  /** Whose entries they are, where that changes: the choice above them. */
  about?: () => unknown
  remove: (id: Id) => Promise<CallResult<unknown>>
  /** An entry goes without a question, unless something hangs on it. */
  removesAtOnce?: boolean
  /** As in `runDelete`. */
  loss?: (id: Id) => Loss
  /** How entries are added: the prompt, the longest name, what is said of a name that is none, and the call. */
  add?: {
    prompt: string
    title?: string
    longest?: number
    /** For names of a certain form. */
    isName?: (text: string) => boolean
    invalid: string
    send: (name: string) => Promise<CallResult<unknown>>
  }
  /** Takes an entry one place up or down. */
  move?: (id: Id, isUp: boolean) => Promise<CallResult<unknown>>
}

/**
 * The entries of such a choice, for any number of `DictSelect`s.
 *
 *     const studios = useDictionary({ load: loadStudios, remove: removeStudio, add: { prompt: '请输入影棚名称', … } })
 *     <DictSelect v-model="row.studioId" :dictionary="studios" />
 *     <el-button @click="studios.add">影棚设置</el-button>
 */
export function useDictionary({ load, about, remove, removesAtOnce, loss, add, move }: DictionaryOptions) {
  async function change(running: Promise<CallResult<unknown>>) {
    const result = await running
    if (!result.ok) return false
    if (result.msg) toast.success(result.msg)
    await list.reload()
    return true
  }

  const list = useList(load, { about })
  const adding = useSingleSave<string, unknown, DictionaryEntry>({
    load,
    known: () => list.rows,
    idOf: ({ id }) => id,
    isSame: ({ value }, name) => value === name,
    answerOf: () => undefined,
  })
  const dictionary = reactive({
    entries: computed(() => list.rows),
    /** What to say in place of the entries where they can't be had. */
    problem: computed(() => (list.failed === true ? '加载失败，请稍后重试' : list.failed || undefined)),
    reload: list.reload,
    async add() {
      if (!add) return
      const { prompt, title, longest = Infinity, invalid, send } = add
      const isShort = (text: string) => text.trim().length > 0 && text.trim().length <= longest
      const { isName = isShort } = add
      const name = await askText(prompt, (text) => isName(text) || invalid, { title })
      if (name === undefined) toast.info('取消输入')
      else await change(adding.save(name, () => send(name)))
    },
    /** True when the entry is gone. */
    remove: ({ id }: DictionaryEntry) =>
      runDelete({
        atOnce: removesAtOnce,
        loss: loss && (() => loss(id)),
        send: () => remove(id),
        okText: true,
        after: list.reload,
      }),
    move:
      move &&
      (({ id }: DictionaryEntry, isUp: boolean) =>
        // somebody else may have moved it, which a refusal says
        move(id, isUp).finally(list.reload)),
  })
  return dictionary
}

type FullDictionary = ReturnType<typeof useDictionary>
export type Dictionary = Pick<FullDictionary, 'entries' | 'remove'> & Partial<Pick<FullDictionary, 'move' | 'problem'>>
