import { useEventListener } from '@vueuse/core'
import { toast } from '@/core/feedback'
import { isDialogOpen } from '@/core/router/backClosesDialog'
import { enterFullScreen, isFullScreen, leaveFullScreen } from './fullScreen'
import { remove } from './removal/removal'
import type { PhotoMenu } from './usePhotoMenu'
import type { Selection } from './useSelection'
import { isInFolders, orders } from './views'

export const keyHelp = [
  ['隐藏/展示', '按键2'],
  ['全选', '按键3'],
  ['多选', '按键Ctrl+鼠标左键单击'],
  ['顺序打乱', '按键4'],
  ['查看已删除', '按键5'],
  ['对比', '选择后Enter键'],
  ['退出大图模式', '按键Esc'],
  ['全屏/退出全屏', '按键F11'],
  ['小图模式删除', 'Delete'],
  ['大图模式删除', 'Delete/Backspace + Enter'],
  ['大图模式自动播放', '空格键'],
]

/** Where the photos are shown. */
type Place = 'wall' | 'big' | 'comparison'

interface Shortcut {
  keys: string[]
  /** In the comparison only Esc counts. */
  on: Place[]
  when?: () => boolean
  /** A held key counts again and again. */
  repeats?: boolean
  run: (event: KeyboardEvent) => unknown
}

interface Parts {
  menu: PhotoMenu
  /** Something hides the photos, so no key may change them. */
  isCovered: () => boolean
  walkWall: (event: KeyboardEvent) => void
  pressInBigView: (event: KeyboardEvent) => void
}

const arrows = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown']

function shortcutsOf(selection: Selection, { menu, walkWall, pressInBigView }: Parts): Shortcut[] {
  const { view, wanted, wantedSort, shown, marks, marked, showsPictures, bigView, comparison, show } = selection
  // until another view has come, the photos of the former one are in its place
  const mayDelete = () => view.value.kind !== 'deleted' && !selection.isLoading.value
  /** An open menu and a button with the focus have their own use for these keys. */
  const isFree = () => !menu.isOpen() && !document.activeElement?.matches('button')

  function markAll() {
    if (!shown.value.length) return
    marks.value = new Set(marked.value.length === shown.value.length ? [] : shown.value.map(({ key }) => key))
  }
  function mix() {
    marks.value = new Set()
    return show(wanted.value, wantedSort.value === orders.opening ? orders.other : orders.opening)
  }
  const removeAtOnce = ({ timeStamp }: KeyboardEvent) =>
    bigView.isMeantForFormer(timeStamp) || remove(selection, { asks: false })
  const toggleDeleted = () => show({ kind: wanted.value.kind === 'deleted' ? 'all' : 'deleted' })

  return [
    { keys: ['Escape'], on: ['comparison'], run: comparison.close },
    { keys: ['Escape'], on: ['wall', 'big'], when: menu.isOpen, run: menu.close },
    { keys: ['Escape'], on: ['big'], run: bigView.close },
    { keys: ['Enter'], on: ['wall'], when: isFree, run: () => comparison.open(marked.value) },
    { keys: ['2'], on: ['wall', 'big'], run: () => (showsPictures.value = !showsPictures.value) },
    { keys: ['3'], on: ['wall', 'big'], run: markAll },
    { keys: ['4'], on: ['wall'], when: () => !isInFolders(wanted.value), run: mix },
    { keys: ['5'], on: ['wall'], run: toggleDeleted },
    { keys: ['Delete'], on: ['wall', 'big'], when: mayDelete, run: removeAtOnce },
    { keys: ['Backspace'], on: ['big'], when: mayDelete, run: () => remove(selection, { asks: true }) },
    { keys: ['ArrowLeft', 'ArrowRight'], on: ['big'], repeats: true, run: pressInBigView },
    { keys: [' '], on: ['big'], when: isFree, run: pressInBigView },
    { keys: [' '], on: ['wall'], when: isFree, run: () => marked.value[0] && bigView.open(marked.value[0]) },
    { keys: arrows, on: ['wall'], when: () => !menu.isOpen(), repeats: true, run: walkWall },
  ]
}

/** The digits count whatever the keyboard's layout or input method makes of them. */
const keyOf = ({ key, code }: KeyboardEvent) => /^Digit(\d)$/.exec(code)?.[1] ?? key

function toggleFullScreen() {
  toast.warning('全屏')
  if (isFullScreen()) leaveFullScreen()
  else enterFullScreen()
}

/** The window's keys. What is typed into a field is text, and a dialog has the keys to itself. */
export function useKeys(selection: Selection, parts: Parts) {
  const shortcuts = shortcutsOf(selection, parts)
  const { bigView, comparison, isChanging } = selection
  const isBlocked = () => isDialogOpen() || isChanging.value || parts.isCovered()

  function placeOfPhotos(): Place {
    if (comparison.isOpen.value) return 'comparison'
    return bigView.isOpen.value ? 'big' : 'wall'
  }

  function press(event: KeyboardEvent) {
    if (event.key === 'F11') {
      event.preventDefault()
      if (!event.repeat) toggleFullScreen()
      return
    }
    const isText = event.target instanceof Element && event.target.matches('input, textarea')
    if (isText || event.ctrlKey || event.altKey || event.metaKey) return
    if (isBlocked()) return
    const place = placeOfPhotos()
    const shortcut = shortcuts.find(
      ({ keys, on, when }) => keys.includes(keyOf(event)) && on.includes(place) && (when?.() ?? true),
    )
    if (!shortcut) return
    event.preventDefault()
    event.stopPropagation()
    if (event.repeat && !shortcut.repeats) return
    parts.menu.close()
    void shortcut.run(event)
  }
  // before a dialog hears of the key that closes it
  useEventListener('keydown', press, { capture: true })
}
