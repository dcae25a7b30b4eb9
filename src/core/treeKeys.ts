/** Enter in a tree of choices opens its list. The browser would send the form around it as well. */
function keepEnter(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof Element && event.target.matches('.el-cascader input'))
    event.preventDefault()
}

/** Keys in the kit's trees of choices, wherever one stands. */
export function guardTrees() {
  window.addEventListener('keydown', keepEnter, true)
}
