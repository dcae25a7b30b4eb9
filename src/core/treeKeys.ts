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
  window.addEventListener('mousedown', keepFocus, true)
}
