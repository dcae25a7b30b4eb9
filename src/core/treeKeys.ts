import { namedBy } from './typedChoice'

const isShown = ':not([style*="display: none"], [class*=leave-active])'
const openList = `.el-cascader__dropdown${isShown}`
const comingList = `${openList}:not(:has(.el-cascader-node))`
const openSearch = `${openList} .el-cascader__suggestion-panel${isShown}`

/**
 * Part of a name and Enter chooses the first that is found; a whole name chooses what has it. Left to itself, Enter would
 * send the form around the tree, also from its list: that gives the focus back before the browser looks where it was pressed.
 */
function chooseByKey(event: KeyboardEvent) {
  const { key, target } = event
  if (key !== 'Enter' || !(target instanceof Element) || event.isComposing) return
  if (!target.closest('.el-cascader, .el-cascader__dropdown')) return
  event.preventDefault()
  // the kit would close a list that has yet to come, and forget what is typed
  if (document.querySelector(comingList)) event.stopPropagation()
  const search = target.matches('.el-cascader input') && document.querySelector(openSearch)
  if (!search) return
  const found = [...search.querySelectorAll<HTMLElement>('.el-cascader__suggestion-item')]
  const nameOf = ({ textContent }: HTMLElement) => textContent.trim().split(' / ').at(-1)!
  const meant = namedBy((target as HTMLInputElement).value, found, nameOf) ?? found[0]
  meant?.click()
  event.stopPropagation()
}

/** What is typed takes the place of the chosen name; the kit would add it there, and find nothing. */
function beginAnew(event: Event) {
  const { target } = event
  if (event instanceof InputEvent && event.isComposing) return
  if (!(target instanceof HTMLInputElement) || !target.matches('.el-cascader .el-input__inner')) return
  if (!document.querySelector(`${openSearch}, ${comingList}`)) target.select()
}

/** A click in its list leaves the focus in the field, so that Tab goes on from there. */
function keepFocus(event: Event) {
  if (event.target instanceof Element && event.target.closest('.el-cascader__dropdown')) event.preventDefault()
}

/** In a tree on the page, too, Enter does what a click does. The kit would tick the first box below an entry that has none. */
function pressEntry(event: KeyboardEvent) {
  const { key, target } = event
  if (!['Enter', ' '].includes(key) || !(target instanceof HTMLElement) || !target.matches('[role=treeitem]')) return
  if (target.querySelector(':scope > .el-tree-node__content [type=checkbox]')) return
  event.preventDefault()
  event.stopPropagation()
  target.click()
}

/** Keys in the kit's trees, wherever one stands. */
export function guardTrees() {
  window.addEventListener('keydown', pressEntry, true)
  window.addEventListener('keydown', chooseByKey, true)
  window.addEventListener('mousedown', keepFocus, true)
  for (const type of ['beforeinput', 'compositionstart']) window.addEventListener(type, beginAnew, true)
}
