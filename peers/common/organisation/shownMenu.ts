import { entryTypes } from '../../../facts/organisation'
import type { MenuGroup, MenuItem } from '../../../src/common/menu'
import type { Studio } from '../../kernel/records'
import type { Clerk, MenuEntry } from './records'
import { branchOf, childrenOf, counts, heldBy, isVisitor, pageKeyOf, entryNames } from './rights'

// What the client is told of somebody's rights: flags, the rules that hide buttons, the menu and its shortcuts.

type Person = Readonly<Clerk>
type Entry = Readonly<MenuEntry>

const buttonsOf = ({ collection }: Studio) =>
  collection('menuEntries')
    .where({ type: entryTypes.button })
    .filter(({ idName }) => idName)

/** Every permission flag with 1 or 0 for this staff member. */
export function flagsOf(studio: Studio, clerk: Person, storeId = clerk.storeId): Record<string, number> {
  const held = heldBy(studio, clerk, storeId)
  const flags: Record<string, number> = {}
  for (const button of buttonsOf(studio)) flags[entryNames(studio, button)[0]!] ||= Number(counts(held, button))
  return flags
}

/** The stylesheet that hides the buttons whose flags are 0: by their class, or by their id inside their page. */
export function hidingRules(studio: Studio, flags: Record<string, number>): string {
  const rules = buttonsOf(studio).flatMap((button) => {
    const key = pageKeyOf(studio, button)
    const flag = `${key}_${button.idName}`
    // the names are typed by people, and end up in a stylesheet
    if (flags[flag] || !/^[\w:-]+$/.test(flag)) return []
    const byId = key && `,[class~="${key}"] [id="${button.idName}"],[id="${flag}"]`
    return `[class~="${flag}"]${byId}{display:none!important}`
  })
  return [...new Set(rules)].join('')
}

/** Visitors are shown all that a store can have. */
function shownTo(studio: Studio, clerk: Person, storeId: number): (entry: Entry) => boolean {
  const held = heldBy(studio, clerk, storeId)
  return (entry) => (isVisitor(clerk) ? !entry.isOperators : held.has(entry.id))
}

const menuItem = ({ id, name, url, icon }: Entry): MenuItem => ({
  menuId: id,
  name,
  url,
  icon1: icon || null,
  icon2: icon || null,
})

/** Someone's side menu: each top entry with the pages in it that the person holds. */
export function menuOf(studio: Studio, clerk: Person, storeId: number): MenuGroup[] {
  const isShown = shownTo(studio, clerk, storeId)
  return childrenOf(studio, 0)
    .map((top) => ({
      menuId: top.id,
      name: top.name,
      icon1: top.icon || null,
      list: branchOf(studio, top)
        .filter((entry) => entry.type === entryTypes.page && entry.url && isShown(entry))
        .map(menuItem),
    }))
    .filter(({ list }) => list.length)
}

/** The screens that the header offers beside the side menu. */
export function shortcutsOf(studio: Studio, clerk: Person, storeId: number): MenuItem[] {
  const isShown = shownTo(studio, clerk, storeId)
  return childrenOf(studio, 0)
    .flatMap((top) => branchOf(studio, top))
    .filter((entry) => entry.type === entryTypes.shortcut && entry.url && isShown(entry))
    .map((shortcut) => {
      // below its own page it stands for that page, so that both are marked together
      const page = studio.collection('menuEntries').find(shortcut.parentId)
      return menuItem(page?.url === shortcut.url ? page : shortcut)
    })
}
