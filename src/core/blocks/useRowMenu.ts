import ContextMenu, { type MenuOptions } from '@imengyu/vue3-context-menu'
import '@imengyu/vue3-context-menu/lib/vue3-context-menu.css'
import { h, onScopeDispose } from 'vue'
import './rowMenu.css'

export interface MenuEntry {
  text: string
  /** Of a swatch before the text. */
  colour?: string
  /** A line stands above it. */
  isApart?: boolean
  disabled?: boolean
  run: () => unknown
}

/**
 * A small menu at the pointer; it goes with its screen.
 *
 *     const showMenu = useRowMenu()
 *     @contextmenu="showMenu($event, [{ text: '删除', run: () => remove(row) }])"
 */
export function useRowMenu() {
  let close = () => {}
  onScopeDispose(() => close())

  return function showMenu(event: MouseEvent, entries: MenuEntry[]) {
    event.preventDefault()
    event.stopPropagation()
    // While it is open the keys are the menu's alone; then they go back to where they were.
    const focused = document.activeElement as HTMLElement | null
    focused?.blur()
    const menu = ContextMenu.showContextMenu({
      ...placeOf(event),
      items: entries.map(({ text, colour, isApart, disabled, run }) => ({
        label: text,
        icon: colour && h('span', { class: 'swatch', style: { background: colour } }),
        divided: isApart && 'up',
        disabled,
        onClick: () => void run(),
      })),
      onClose: () => document.activeElement === document.body && focused?.focus({ preventScroll: true }),
      customClass: 'row-menu',
      minWidth: 120,
      preserveIconWidth: false,
      zIndex: 9999, // above the dialogs
    })
    close = () => menu.closeMenu()
  }
}

/** A click made with the keyboard has no pointer: the menu opens below its element. */
function placeOf({ detail, type, clientX, clientY, currentTarget }: MouseEvent): Pick<MenuOptions, 'x' | 'y'> {
  const byKeyboard = type === 'click' ? detail === 0 : clientX === 0 && clientY === 0
  if (!byKeyboard || !(currentTarget instanceof Element)) return { x: clientX, y: clientY }
  const { left, bottom } = currentTarget.getBoundingClientRect()
  return { x: left, y: bottom }
}
