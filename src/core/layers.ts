import { onNextUser } from './nextUser'

/** What lies over the page now, the topmost last. */
const layers: { isOfField: boolean }[] = []
onNextUser(() => (layers.length = 0))

/** A dialog, a box or, `isOfField`, a popover has opened; `end` it when it closes. Esc is meant for the topmost only. */
export function openLayer(isOfField = false) {
  const layer = { isOfField }
  layers.push(layer)
  return {
    isOnTop: () => layers.at(-1) === layer,
    end: () => void (layers.includes(layer) && layers.splice(layers.indexOf(layer), 1)),
  }
}

/** No dialog lies over the page: a key that is pressed in no field is meant for it. */
export const isPageOnTop = () => layers.every(({ isOfField }) => isOfField)
