/** Numbers, phones, codes, days and choices: people type another one in place of what stands there. */
const replaced = 'input.el-input__inner[inputmode], .el-date-editor input, .el-select__input'

let before: Element | null
const remember = () => void (before = document.activeElement)

/** The next click puts the caret where it points, and whoever drags over a part selects that. */
function selectWhole({ target }: Event) {
  if (!(target instanceof HTMLInputElement) || target === before || !target.matches(replaced)) return
  if (target.selectionStart === target.selectionEnd) target.select()
}

/** A click into such a field selects all of it, as Tab does. */
export function guardClicks() {
  window.addEventListener('mousedown', remember, true)
  window.addEventListener('click', selectWhole, true)
}
