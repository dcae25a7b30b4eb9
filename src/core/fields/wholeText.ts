/** Numbers, phones, codes, days, choices and searches: people type another one in place of what stands there. */
const replaced = 'input.el-input__inner[inputmode], .el-date-editor input, .el-select__input, [role=search] input'

/** Where somebody has clicked or typed since they came there. */
let entered: EventTarget | null = null
const isNew = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && target !== entered && target.matches(replaced)
const enter = ({ target }: Event) => (entered = target)

/** What is still selected since the field was left for a button isn't what somebody drags over now. */
function begin({ target }: Event) {
  if (isNew(target)) getSelection()?.removeAllRanges()
}

/** The next click puts the caret where it points, and whoever drags over a part selects that. */
function selectWhole(event: Event) {
  const { target } = event
  if (isNew(target) && target.selectionStart === target.selectionEnd) target.select()
  enter(event)
}

/** Whoever only turns to another window types on where they were. */
function leave({ target }: Event) {
  if (document.activeElement !== target) entered = null
}

/** A click into such a field selects all of it, as Tab does. */
export function guardClicks() {
  window.addEventListener('mousedown', begin, true)
  window.addEventListener('click', selectWhole, true)
  window.addEventListener('input', enter, true)
  window.addEventListener('focusout', leave, true)
}
