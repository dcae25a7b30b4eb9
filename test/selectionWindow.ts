import Dexie from 'dexie'
import 'fake-indexeddb/auto'
import { onTestFinished } from 'vitest'
import { draftOf, personalDraftOf } from '@/selection/window/draft'
import SelectionPage from '@/selection/window/SelectionPage.vue'
import { photoStages } from '../facts/photos'
import { keyOf, roundOf } from '../peers/common/orders/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { addDemoFilms, addDemoPhotos } from '../peers/stages/demoPhotos'
import { click, settled } from './page'
import { openScreen } from './screen'
import { studioOfTest, type Studio } from './studio'

// an earlier test file may have loaded it while there was no database
Object.assign(Dexie.dependencies, { indexedDB, IDBKeyRange })

/** The draft's database takes a few turns of its own. */
export async function rest() {
  await draftOf('').part('').read()
  await settled()
}

/** A shooting with 12 first-retouched photos and a film, whose selection hasn't begun; `open` shows its window. */
export function addSelection(studio: Studio = studioOfTest()) {
  const { records } = studio
  const order = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[7, -5]] })
  const key = keyOf({ orderId: order.id })
  addDemoPhotos(records, key, photoStages.beginner, 12, (index) => ({ imgName: `${index + 1}.jpg` }))
  addDemoFilms(records, key, photoStages.beginner, 1, { videoName: '花絮.mp4' })
  const { arrangeNum } = roundOf(records, key)!
  const drafts = [draftOf(arrangeNum), personalDraftOf(arrangeNum)]
  onTestFinished(async () => void (await Promise.all(drafts.map((draft) => draft.discard()))))
  localStorage.setItem('checkStoreManager', '{"randomToken":"","selectStatus":0}')
  const copies = () => records.collection('photos').where({ ...key, status: photoStages.select })

  return {
    ...studio,
    key,
    arrangeNum,
    product: records.collection('orderProducts').where(key)[0]!,
    copyOf: (name: string) => copies().find(({ imgName }) => imgName === name)!,
    async open(more = '') {
      const query = `orderId=${order.id}&growNum=&arrangeNum=${arrangeNum}&customerId=${order.customerId}`
      const screen = await openScreen(SelectionPage, { route: `/choosePhotos?selectImgStatus=1&${query}${more}` })
      await rest()
      return screen
    },
  }
}

export const tile = (name: string) => document.querySelector<HTMLElement>(`.photo-tile[aria-label="${name}"]`)!
export const label = () => document.querySelector('.label h2')?.textContent?.replaceAll(/\s/g, '')
const namesOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map((one) => one.getAttribute('aria-label'))
export const shownNames = () => namesOf('.photo-tile')
export const markedNames = () => namesOf('.photo-tile[aria-selected=true]').toSorted((a, b) => a!.localeCompare(b!))

async function send(target: Element, event: Event) {
  target.dispatchEvent(event)
  await settled()
}

export const key = (name: string, more: KeyboardEventInit = {}) =>
  send(document.activeElement!, new KeyboardEvent('keydown', { key: name, bubbles: true, cancelable: true, ...more }))

/** These and no others. */
export async function markOnly(...names: string[]) {
  for (const name of names) await send(tile(name), new MouseEvent('click', { ctrlKey: name !== names[0] }))
}

export const showBig = (name: string) => click(tile(name).querySelector('.photo-preview'))

/** For a tile by its name, or for whatever shows a photo. */
export const callMenu = (photo: string | Element | null) =>
  send(typeof photo === 'string' ? tile(photo) : photo!, new MouseEvent('contextmenu', { bubbles: true, clientX: 9 }))
