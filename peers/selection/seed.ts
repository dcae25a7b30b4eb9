import { fixedProducts } from '../../facts/codes'
import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { keyOf, roundOf, type Round } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { addCopies, pick, putAside } from '../common/selection/copies'
import { workCounts } from '../common/selection/records'
import { mediaOf } from '../common/stages/photoFigures'
import { picture } from '../demo-files'
import type { Studio } from '../kernel/records'
import { addDemoOrder } from '../orders/demoOrder'
import { payFor } from '../payments/seed'
import { addDemoPhotos } from '../stages/demoPhotos'
import { demoRounds } from '../stages/seed'

const { shooting, beginner, refiner } = photoStages
const { waiting, running, done } = stageStates
const cloudStore = 3

/** The rounds with which the demo shows something special of the selection. They are the first store's, unless said otherwise. */
export function selectionRounds(studio: Studio) {
  const { collection } = studio
  const { large, incomplete } = demoRounds(studio)
  const retouched = (storeId: number, status: number) =>
    collection('rounds')
      .where({ delType: 0 })
      .filter(({ stages }) => stages.beginner.status === done && stages.select.status === status)
      .filter(({ orderId }) => collection('orders').find(orderId)!.storeId === storeId)
  const toCome = retouched(1, waiting).filter((round) => round !== large && round !== incomplete)
  return {
    /** 1,200 photos and four films, to be selected today. */
    large,
    /** Its third photo is missing on the image server. */
    incomplete,
    /** Nobody has said yet from which photos the customer selects. */
    withoutSource: toCome[0]!,
    /** Some of its photos lie only in the second store. */
    unsynced: toCome[1]!,
    /** In the second store: its package has a further round, to which products can be moved. */
    growing: retouched(2, waiting).find(({ orderId, growNum }) => roundOf(studio, { orderId, growNum: growNum + 1 }))!,
    /** With picks, folders, remarks and deleted photos. */
    begun: retouched(1, running)[0]!,
    /** Selecting again needs a manager's account. */
    finished: retouched(1, done).find(({ stages }) => !stages.refiner.clerks.length)!,
    /** In the third store, which has no image server. */
    inCloud: retouched(cloudStore, waiting)[0]!,
  }
}

/** The third store has its photos in cloud storage only, and books looks at free times. */
export function seedCloudStore(studio: Studio) {
  const { id } = settingsOf(studio, cloudStore)
  studio.collection('storeSettings').patch(id, { lookRefinerScheduleStatus: 0, lookDesignerScheduleStatus: 0 })
  // to be selected, and one for each stage that imports photos
  const orders: [status: number, day: number, sery: string][] = [
    [7, -5, '我们仨亲子时光'],
    [2, 0, '百天小月亮'],
    [4, -2, '周岁抓周礼'],
    [10, -9, '小王子的星球'],
    [12, -12, '城堡公主日记'],
  ]
  for (const [status, day, sery] of orders) {
    const order = addDemoOrder(studio, { storeId: cloudStore, sery, rounds: [[status, day]] })
    payFor(studio, order)
    const { stages } = roundOf(studio, { orderId: order.id, growNum: 1 })!
    const counts = [
      [shooting, status > 3 ? 36 : 0],
      [beginner, stages.beginner.status === done ? 36 : 0],
      [refiner, stages.refiner.status === done ? 12 : 0],
    ] as const
    for (const [stage, count] of counts) addDemoPhotos(studio, { orderId: order.id, growNum: 1 }, stage, count)
  }
}

/** The first so many photos go into the album and are kept as files, and each product gets two of them. */
function pickFirst(studio: Studio, round: Readonly<Round>, count: number) {
  const { photos } = addCopies(studio, round, beginner)
  const picked = photos.slice(0, count)
  pick(studio, fixedProducts.ruDi, picked)
  pick(studio, fixedProducts.ruCe, picked.slice(0, Number(round.ruCe) || count))
  studio
    .collection('orderProducts')
    .where(keyOf(round))
    .forEach(({ id }, place) => pick(studio, id, picked.slice(place * 2, place * 2 + 2)))
  return photos
}

/** What a customer has picked whose selection is finished. */
export function addDemoPicks(studio: Studio, round: Readonly<Round>) {
  const refinerCount = Number(round.refinedNum) || 12
  pickFirst(studio, round, refinerCount)
  studio.collection('selections').insert({ ...keyOf(round), ...workCounts, refinerCount, tSorvaneRemarks: '' })
}

function seedBegun(studio: Studio, round: Readonly<Round>) {
  const photos = studio.collection('photos')
  const copies = pickFirst(studio, round, 6)
  const wishes = ['把额头上的红印修掉', '背景亮一点，保留原来的肤色', '妈妈的碎发整理一下']
  wishes.forEach((remark, place) => photos.patch(copies[place * 2]!.id, { remark }))
  for (const [place, folderName] of ['内景', '外景'].entries()) {
    const folderId = studio.collection('sceneFolders').insert({ ...keyOf(round), folderName }).id
    for (const { id } of copies.slice(4 + place * 8, 12 + place * 8)) photos.patch(id, { folderId })
  }
  putAside(studio, copies.slice(-3))
}

export function seedSelections(studio: Studio) {
  const rounds = studio.collection('rounds')
  const special = selectionRounds(studio)
  for (const round of rounds.where({ delType: 0 })) {
    if (round.stages.select.status === done) addDemoPicks(studio, round)
  }
  // a studio that has been in use may lack any of them
  if (special.begun) seedBegun(studio, special.begun)

  for (const { id } of [special.large, special.incomplete, special.unsynced, special.growing].filter(Boolean)) {
    rounds.patch(id, { selectImgStatus: beginner })
  }
  for (const { id } of special.unsynced ? mediaOf(studio, special.unsynced, beginner).photos.slice(-5) : []) {
    studio.collection('photos').patch(id, { storeId: 2 })
  }
  // from a second camera
  const [first, second] = mediaOf(studio, special.incomplete, beginner).photos
  studio.collection('photos').patch(second!.id, { imgName: first!.imgName })
  rounds.patch(demoRounds(studio).cleared.id, { dorenSelectImg: picture('frame', '原系统选片单') })

  studio.collection('storeSettings').patch(settingsOf(studio, 1).id, { validReselect: 1 })
  studio.collection('storeSettings').patch(settingsOf(studio, 2).id, { autoSoundRecord: 1 })
}
