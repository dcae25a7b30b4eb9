import { stageStates } from '../../facts/orders'
import { photoStages, taskStates, taskTypes } from '../../facts/photos'
import { factsOf } from '../common/orders/orderRow'
import { shootingStatus } from '../common/orders/orderStatus'
import { keyOf, type Round } from '../common/orders/records'
import { mediaOf, photoFigures } from '../common/stages/photoFigures'
import {
  blankUploadRecord,
  cleared,
  type Media,
  type UploadRecord,
  blankImageServer,
  blankServerSetup,
} from '../common/stages/records'
import { colleague } from '../customers/demoPeople'
import { dayOf, today } from '../kernel/days'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { addDemoFilms, addDemoPhotos } from './demoPhotos'

const { shooting, beginner, refiner, designer } = photoStages
const { done, waiting } = stageStates
const minute = 60_000

const shotRounds = (studio: Studio) =>
  studio
    .collection('rounds')
    .where({ delType: 0 })
    .map((round) => factsOf(studio, round))
    .filter(({ spots }) => spots.length > 0 && shootingStatus(spots) === done)

/** The rounds of the first store with which the demo shows something special. */
export function demoRounds(studio: Studio) {
  const rounds = shotRounds(studio).filter(({ order }) => order.storeId === 1)
  const selectedToday = rounds.filter(
    ({ round, selection }) =>
      round.stages.select.status === waiting && dayOf(selection?.arrangeStartDate ?? '') === today(),
  )
  const unretouched = rounds.filter(({ round }) => round.stages.beginner.status !== done)
  const unselected = rounds.filter(
    ({ round, selection }) =>
      round.stages.beginner.status === done &&
      !round.stages.select.started &&
      !(selection && dayOf(selection.arrangeStartDate) < today()),
  )
  const retouched = rounds.filter(({ round }) => round.stages.beginner.status === done)
  // a studio that has been in use for some days has other rounds than a fresh one
  const among = (fitting: typeof rounds, place: number) => (fitting[place] ?? retouched[place + 1]!).round
  return {
    /** 1,200 photos and four films, to be selected today. */
    large: among(selectedToday, 0),
    /** Also to be selected today; its third photo is missing on the image server. */
    incomplete: among(selectedToday, 1),
    withRawFiles: among(unretouched, 0),
    /** Its shots lie in the second store. */
    elsewhere: among(unretouched, 1),
    cleared: rounds[0]!.round,
    /** Their first retouch isn't in the cloud. */
    notPushed: [...retouched, ...unselected].slice(-4).map(({ round }) => round),
  }
}

function changeAll(studio: Studio, round: Readonly<Round>, stage: number, fields: Partial<Omit<Media, 'id'>>) {
  for (const { id } of mediaOf(studio, round, stage).photos) studio.collection('photos').patch(id, fields)
}

export function seedPhotos(studio: Studio) {
  const special = demoRounds(studio)
  for (const { round } of shotRounds(studio)) {
    const { stages } = round
    const isLarge = round === special.large
    const count = isLarge ? 1200 : 24 + (round.id % 5) * 4
    const isRetouched = stages.beginner.status === done
    addDemoPhotos(studio, round, shooting, count, { inCloud: isRetouched })
    if (isRetouched) {
      const inCloud = !special.notPushed.includes(round)
      addDemoPhotos(studio, round, beginner, isLarge ? count : count - 4, { inCloud })
    }
    if (stages.refiner.status === done) {
      addDemoPhotos(studio, round, refiner, 12, { inCloud: stages.lookRefiner.status === done || round.id % 2 === 0 })
    }
    if (stages.designer.status === done)
      addDemoPhotos(studio, round, designer, 8, { inCloud: stages.sended.status === done })
  }

  for (const stage of [shooting, beginner]) addDemoFilms(studio, special.large, stage, 4, { inCloud: true })
  studio.collection('photos').patch(mediaOf(studio, special.incomplete, beginner).photos[2]!.id, { file: 'missing' })
  addDemoPhotos(studio, special.withRawFiles, shooting, 6, (index) => ({ imgName: `IMG_${4401 + index}.CR2` }))
  addDemoFilms(studio, special.withRawFiles, shooting, 2)
  changeAll(studio, special.elsewhere, shooting, { storeId: 2 })
  for (const stage of [shooting, beginner]) changeAll(studio, special.cleared, stage, { isDel: cleared })
}

/** The second store's computer is too small for the advice, and a new program waits for it. */
export function seedImageServers({ collection }: Studio) {
  const setup = { ...blankServerSetup, imgServerVersion: '3.5.0', threadCount: 4 }
  const small = { totalSpace: 931, usedSpace: 812, threadNum: 4, totalMemory: 8, freeMemory: 3.2 }
  collection('imageServers').insert({ ...blankImageServer, ...small, id: 2, setup, needUpgrade: 1 })
}

/** What the first store's queues show: work that moves before one's eyes, and goes on for a while. */
export function seedTasks(studio: Studio) {
  const special = demoRounds(studio)
  const rounds = shotRounds(studio).flatMap(({ order, round }) => (order.storeId === 1 ? [round] : []))
  function add(round: Readonly<Round>, status: number, minutes: number, fields: Partial<UploadRecord>) {
    const { count } = photoFigures(studio, round, status)
    const { clerkId } = colleague(studio, 1, status === shooting ? '摄影师' : '初修师', round.id)
    const head = { ...keyOf(round), status, storeId: 1, clerkId, imgNum: count, uploadTime: minutesAgo(minutes) }
    return studio.collection('uploadRecords').insert({ ...blankUploadRecord, ...head, ...fields })
  }
  function addEnded(round: Readonly<Round>, status: number, minutes: number, fields: Partial<UploadRecord> = {}) {
    const { count } = photoFigures(studio, round, status)
    const times = { startTime: minutesAgo(minutes), finishTime: minutesAgo(minutes - 3) }
    const counts = { finishNum: count, successNum: count }
    return add(round, status, minutes, { importStatus: taskStates.done, ...times, ...counts, ...fields })
  }
  const from = (minutes: number, length = 180) => ({
    startsAt: Date.now() + minutes * minute,
    endsAt: Date.now() + (minutes + length) * minute,
  })
  const running = { importStatus: taskStates.running, startTime: minutesAgo(45) }

  // the first of all tasks, an import that three files failed in
  const { photos } = mediaOf(studio, special.notPushed[0]!, beginner)
  const errors = ['文件已损坏，无法读取', '图像服务器磁盘空间不足', '文件名与已导入的照片重复'].map(
    (errorReason, index) => ({
      filePath: `D:\\照片\\初修\\DSC_${1204 + index * 7}.jpg`,
      errorReason,
      ...(index > 0 && { photoId: photos[index]!.id }),
    }),
  )
  const total = photos.length + errors.length
  addEnded(special.notPushed[0]!, beginner, 50, { errors, errorNum: errors.length, imgNum: total, finishNum: total })

  rounds.slice(9, 15).forEach((round, turn) => {
    addEnded(round, shooting, 3000 - turn * 400)
    addEnded(round, shooting, 2990 - turn * 400, { type: taskTypes.push, pushType: turn % 2 })
  })
  addEnded(special.withRawFiles, shooting, 200, { importStatus: taskStates.failed, finishNum: 0, successNum: 0 })

  const [, , pushing, next] = special.notPushed
  add(pushing!, beginner, 5, { type: taskTypes.push, ...running, startTime: minutesAgo(5), ...from(-5, 15) })
  add(next!, beginner, 30, {
    type: taskTypes.push,
    pushType: 1,
    importStatus: taskStates.waitingForCloud,
    ...from(10, 15),
  })

  const sync = { type: taskTypes.sync, syncStoreId: 2 }
  addEnded(rounds[3]!, shooting, 1500, sync)
  changeAll(studio, rounds[3]!, shooting, { syncStoreIds: [2] })
  add(special.large, shooting, 45, { ...sync, ...running, ...from(-45) })
  rounds.slice(5, 9).forEach((round, turn) => {
    add(round, beginner, 40 - turn, { ...sync, topIndex: Math.max(0, 3 - turn), ...from(135 + turn * 30, 30) })
  })
}
