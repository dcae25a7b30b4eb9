import ContextMenu, { type MenuItem, type MenuOptions } from '@imengyu/vue3-context-menu'
import '@imengyu/vue3-context-menu/lib/vue3-context-menu.css'
import { useZIndex } from 'element-plus'
import { computed, h } from 'vue'
import { ignoreSecondClick } from '../presses'
import './rowMenu.css'
import { whileShown } from './useShown'

export interface MenuEntry {
  text: string
  /** Of a swatch before the text. */
  colour?: string
  /** A line stands above it. */
  isApart?: boolean
  disabled?: boolean
  /** A tick before the text, and a figure after it. Both follow their state while the menu is open. */
  isTicked?: () => boolean
  figure?: () => string | number
  staysOpen?: boolean
  /** Further entries, which open beside this one. */
  entries?: MenuEntry[]
  run?: () => unknown
}

function itemOf({ text, colour, isApart, disabled, isTicked, figure, staysOpen, entries, run }: MenuEntry): MenuItem {
  const withFigure = () => [h('span', { class: 'text', title: text }, text), h('span', { class: 'figure' }, figure!())]
  return {
    label: figure ? h(withFigure) : text,
    icon: colour && h('span', { class: 'swatch', style: { background: colour } }),
    divided: isApart && 'up',
    disabled,
    checked: isTicked && computed(isTicked),
    clickClose: !staysOpen,
    children: entries?.map(itemOf),
    attrs: { role: 'menuitem', 'aria-label': text },
    onClick: () => void run?.(),
  }
}

/**
 * A small menu at the pointer; it goes with its screen.
 *
 *     const showMenu = useRowMenu()
 *     @contextmenu="showMenu($event, [{ text: '删除', run: () => remove(row) }])"
 */
export function useRowMenu() {
  let shown: ReturnType<typeof ContextMenu.showContextMenu> | undefined
  const isOpen = () => shown?.isClosed() === false
  const close = () => void (isOpen() && shown!.closeMenu())
  whileShown(() => close)
  return Object.assign(showMenu, { isOpen, close })

  function showMenu(event: MouseEvent, entries: MenuEntry[]) {
    event.preventDefault()
    event.stopPropagation()
    ignoreSecondClick() // its first entry opens under the pointer
    // While it is open the keys are the menu's alone; then they go back to where they were.
    const focused = document.activeElement as HTMLElement | null
    focused?.blur()
    shown = ContextMenu.showContextMenu({
      ...placeOf(event),
      items: entries.map(itemOf),
      onClose: () => document.activeElement === document.body && focused?.focus({ preventScroll: true }),
      customClass: 'row-menu',
      minWidth: 120,
      preserveIconWidth: entries.some(({ isTicked }) => isTicked),
      zIndex: useZIndex().nextZIndex(),
    })
  }
}

/** A click made with the keyboard has no pointer: the menu opens below its element. */
function placeOf({ detail, type, clientX, clientY, currentTarget }: MouseEvent): Pick<MenuOptions, 'x' | 'y'> {
  const byKeyboard = type === 'click' ? detail === 0 : clientX === 0 && clientY === 0
  if (!byKeyboard || !(currentTarget instanceof Element)) return { x: clientX, y: clientY }
  const { left, bottom } = currentTarget.getBoundingClientRect()
  return { x: left, y: bottom }
}
