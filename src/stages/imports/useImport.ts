/*
 * What happens to a photo, from the choice to the record:
 *
 *  1. `choice/`   The user says how the stage went and picks files. What the stage takes is kept, each at a place of its own.
 *  2. `batch/`    They become a batch: the order service registers it, and it is written down before its first byte leaves.
 *                 The stage's result goes ahead of the files, but for the import window, which sends it with the last.
 *  3. `sending/`  It goes directly to the image server, to cloud storage, or to the import window (`../import-window/`),
 *                 which sends photo by photo. The studio decides what each photo is to those that are there.
 *  4. `ending/`   Once all have arrived, the log is written and the batch forgotten. One that failed stays written down
 *                 until a later import takes it up.
 *  5. `../namesakes/`  What the studio couldn't tell, staff are asked.
 */
import { promiseTimeout } from '@vueuse/core'
import { useRouter } from 'vue-router'
import { useImageServer } from '@/common/image-server'
import { hasImportWindow } from '@/common/imports/imports'
import { signedInUser } from '@/common/session'
import { useAnswer } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { isDenied } from '@/core/session'
import type { LookKind } from '../looks/looks.api'
import type { RowAction } from '../row-actions/rowAction'
import type { StageScreen } from '../stage-list/useStageList'
import { sparingNewer } from '../stage-record/newerStaff'
import type { StageRecord } from '../stage-record/stageRecord'
import { useStageRecord } from '../stage-record/useStageRecord'
import { logImport } from '../stageLog'
import type { ImportingStage, StageRow } from '../stages'
import { afterArrival, planImport, saveResult, type ImportPlan } from './batch/importBatch'
import { importFiles, isStartingImport } from './batch/importFiles'
import { named, type ChosenFile, type ImportWay } from './choice/fileRules'
import {
  failedImportsOf,
  forget,
  isTakenUpByColleague,
  takeUpWhenBegun,
  type FailedImport,
} from './ending/failedImports'
import { recoverImports } from './ending/ownImports'
import { useEndedImports } from './ending/useEndedImports'
import { checkLook, countImports } from './imports.api'
import { goesToOrderService } from './sending/sendDirectly'

/** Something has come of a typed record: these files are on their way, or it is saved without any. */
type TakenUp = (files?: ChosenFile[]) => Promise<void>

/** A server may count another import's files for minutes: 导入 doesn't wait for that. */
const longestRecovery = 8000

const looks: Partial<Record<ImportingStage['key'], LookKind>> = { exquisiteRepair: 'fineLook', design: 'designLook' }

function wayOf({ key }: ImportingStage): ImportWay {
  if (signedInUser().imgServer) return hasImportWindow.value ? 'window' : 'direct'
  return goesToOrderService(key) ? 'direct' : 'cloud'
}

async function lookIsOpen({ key }: ImportingStage, row: StageRow) {
  const look = looks[key]
  if (!look) return true
  const checked = await checkLook(look, row)
  if (!checked.ok) return false
  // a user whose rights don't name the flag at all isn't held back
  const isBarred = Number(checked.data?.isOk) === 1 && isDenied('exquisiteRepair_refiner_import')
  if (isBarred) toast.warning('看版已结束，不可继续导入')
  return !isBarred
}

/** Undefined when that can't be found out. */
async function serverIsBusy() {
  const { freeImport, importCount } = signedInUser()
  if (Number(freeImport) !== 1) return false
  const running = await countImports()
  return running.ok ? running.data >= importCount : undefined
}

/** The rows' button 导入. */
export function useImport(screen: StageScreen<ImportingStage>): RowAction {
  const { stage, list } = screen
  const router = useRouter()
  const imageServer = useImageServer()
  const askForRecord = useStageRecord(stage)
  const askForFiles = useAnswer(() => import('./choice/ImportDialog.vue'))
  const askForFolder = useAnswer(() => import('./choice/IdleImportDialog.vue'))
  useEndedImports(screen)

  /** Records that nothing has come of yet, by their rounds. */
  const typed = new Map<string, StageRecord[]>()

  async function startImport(row: StageRow) {
    const failures = await whileBusy(async () => {
      if (!(await lookIsOpen(stage, row)) || !(await imageServer.ready())) return undefined
      return findFailures(row)
    })
    if (!failures) return
    const earlier = typed.get(row.arrangeNum) ?? []
    const records = await askForRecord(row, earlier.length ? earlier : lastOfEach(failures).map(recordOf))
    if (!records) return
    const left = earlier.filter(({ media }) => records.every((record) => record.media !== media))
    typed.set(row.arrangeNum, [...left, ...records])
    for (const record of [...left.filter(isOnlySaved), ...records]) await follow(row, record, failures)
  }

  async function follow(row: StageRow, record: StageRecord, failures: FailedImport[]) {
    const plan = planImport(stage.key, wayOf(stage), row, record)
    const takenUp: TakenUp = async (files) => {
      typed.set(
        row.arrangeNum,
        typed.get(row.arrangeNum)!.filter((one) => one !== record),
      )
      await takeUpWhenBegun(
        plan,
        files?.map(({ name, chosenAs, file: { size } }) => ({ name, size, chosenAs })),
      ).catch(console.error)
    }
    if (record.media === 'videos') return importFilms(plan, record.videos, takenUp)
    if (!record.importsNow) return saveOnly(plan, takenUp)
    const isBusy = await serverIsBusy()
    if (isBusy) return importLater(plan as ImportPlan & { media: 'photos' })
    const missing = failures.find(({ media, state }) => media === 'photos' && state.takenUpBy !== 'anyImport')
    if (isBusy === false) await askForFiles({ plan, missing, begun: takenUp })
  }

  async function findFailures(row: StageRow) {
    try {
      await Promise.race([recoverImports(), promiseTimeout(longestRecovery)])
      for (const failure of await failedImportsOf(stage.key, row))
        if (await isTakenUpByColleague(failure, row)) await forget(failure)
      return await failedImportsOf(stage.key, row)
    } catch (error) {
      console.error(error) // the import says so itself when it can't be written down
      return []
    }
  }

  async function saveOnly(plan: ImportPlan, takenUp: TakenUp) {
    if (!(await saveResult(await sparingNewer(plan, { tells: true }), { okText: '保存成功' })).ok) return
    await takenUp()
    if (plan.media === 'photos') await Promise.all([logImport(plan.row, [stage.photoStage, 0]), afterArrival(plan)])
    await list.reload()
  }

  async function importFilms(plan: ImportPlan, videos: File[], takenUp: TakenUp) {
    if (!videos.length) return saveOnly(plan, takenUp)
    if (plan.way === 'cloud') {
      if (await ask('本门店没有图片服务器，无法导入视频。是否只保存MV记录？')) await saveOnly(plan, takenUp)
      return
    }
    const files = named(videos.map((file) => ({ file, relativePath: '' })))
    const begun = await importFiles(plan, files, () => takenUp(files))
    if ('problem' in begun) toast.error(begun.problem)
  }

  /** The photos come later. What was typed waits for them here: nobody earns by photos that aren't there. */
  async function importLater(plan: ImportPlan & { media: 'photos' }) {
    if (await askForFolder({ plan })) await router.push({ name: 'guideSheetList' })
  }

  return {
    text: '导入',
    right: `${stage.key}_import`,
    disabled: () => isStartingImport.value,
    run: once()(startImport),
  }
}

const isOnlySaved = (record: StageRecord) => (record.media === 'photos' ? !record.importsNow : !record.videos.length)

const lastOfEach = (failures: FailedImport[]) =>
  failures.filter((failure) => failure === failures.findLast(({ media }) => media === failure.media))

function recordOf(batch: FailedImport): StageRecord {
  const { arranged } = batch
  return batch.media === 'photos'
    ? { media: 'photos', result: batch.result, arranged, importsNow: true }
    : { media: 'videos', result: batch.result, arranged, videos: [] }
}
