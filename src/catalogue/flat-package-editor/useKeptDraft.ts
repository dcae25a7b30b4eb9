import { watch, type Ref } from 'vue'
import { isSamePlace, signedInUser, userInfo } from '@/common/session'
import { latestWrite } from '@/core/helpers/latestWrite'
import { useUnsavedWork } from '@/core/unsavedWork'
import type { FlatForm } from './flatPackage'
import { saveDraft } from './flatPackageEditor.api'

/** Writes a form into its draft as it changes. `state` is the form as it is sent; none before its kind is chosen. */
export function useKeptDraft(state: Readonly<Ref<string | undefined>>) {
  /** As the service has it. */
  let kept: string | undefined
  /** A draft that couldn't be read is not written over: what is typed meanwhile is kept by saving alone. */
  let isRead = false

  const author = signedInUser()
  // a draft that is still waiting its turn is not for the next store or person
  const drafts = latestWrite<FlatForm>(
    async (draft, isAgain) => isSamePlace(userInfo(), author) && (await saveDraft(draft, isAgain)).ok,
  )

  async function keep() {
    const now = state.value
    if (!now || !isRead) return false
    kept = undefined // the service may have the old state or this one
    const isWritten = await drafts.write(JSON.parse(now) as FlatForm)
    if (isWritten && now === state.value) kept = now
    return isWritten
  }
  const isChanged = () => state.value !== kept
  watch(state, () => isChanged() && keep())
  useUnsavedWork(isChanged, { keep })

  return {
    settled: drafts.settled,
    /** The form shows what the service has. */
    noteShown: () => void (kept = state.value),
    noteRead: (isOk: boolean) => void (isRead = isOk),
    /** True when the draft is as wanted, or none of ours. */
    write: (draft: FlatForm) => !isRead || drafts.write(draft),
  }
}
