import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { signedInUser } from '@/common/session'
import { useNamesakes } from '../../namesakes/useNamesakes'
import type { StageScreen } from '../../stage-list/useStageList'
import type { ImportingStage } from '../../stages'
import { queueOf } from '../sending/windowKeys'
import { importEnded, resultSaved } from './ownImports'

/** The list shows what an import has brought, whichever window sent it, and asks what only staff can tell of it. */
export function useEndedImports({ stage, list }: StageScreen<ImportingStage>) {
  const router = useRouter()
  const { tell } = useNamesakes(() => stage.photoStage, list.refresh)
  function follow(row: Parameters<typeof tell>[0]) {
    void list.refresh()
    void tell(row, () => router.push({ name: stage.key }))
  }
  const endings = [
    importEnded.on((batch) => batch.stage === stage.key && follow(batch.row)),
    resultSaved.on((batch) => batch.stage === stage.key && list.refresh()),
  ]
  const queue = queueOf(stage.key, signedInUser())
  const findEnded = () => (queue.get() ?? []).filter(({ complete }) => complete)
  let known = new Set(findEnded().map(({ id }) => id))
  const stop = queue.onChange(() => {
    const ended = findEnded()
    for (const entry of ended) if (!known.has(entry.id)) follow(entry)
    known = new Set(ended.map(({ id }) => id))
  })
  onScopeDispose(() => endings.forEach(({ off }) => off()))
  onScopeDispose(stop)
}
