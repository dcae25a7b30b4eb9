/** Numbers, phones, codes, days and choices: people type another one in place of what stands there. */
const replaced = 'input.el-input__inner[inputmode], .el-date-editor input, .el-select__input'

let before: Element | null
const isEntered = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && target !== before && target.matches(replaced)

/** What is still selected since the field was left for a button isn't what somebody drags over now. */
function begin({ target }: Event) {
  before = document.activeElement
  if (isEntered(target)) getSelection()?.removeAllRanges()
}

/** The next click puts the caret where it points, and whoever drags over a part selects that. */
function selectWhole({ target }: Event) {
  if (isEntered(target) && target.selectionStart === target.selectionEnd) target.select()
}

/** A click into such a field selects all of it, as Tab does. */
export function guardClicks() {
  window.addEventListener('mousedown', begin, true)
  window.addEventListener('click', selectWhole, true)
}
