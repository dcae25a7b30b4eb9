import { useEventListener } from '@vueuse/core'
import { computed, watch, type Ref } from 'vue'
import type { Photo } from '@/common/photos'
import { useRowMenu, type MenuEntry } from '@/core/blocks'
import { ignoreSecondClick } from '@/core/presses'
import { isDialogOpen } from '@/core/router/backClosesDialog'
import type { SelectionProduct } from '../selectionProducts'
import type { Folders } from './folders/useFolders'
import { holdsChosen, pick, takeOut } from './products/picking'
import type { Remark } from './remark/remark'
import { remove, restore } from './removal/removal'
import type { Selection } from './useSelection'
import { isInFolders } from './views'

/** The menu of a photo on the wall, in the big view and in the comparison. */
export function usePhotoMenu(selection: Selection, folders: Folders, remark: Ref<Remark | undefined>) {
  const { view, marks, chosen, products, comparison, bigView } = selection
  const showMenu = useRowMenu()
  const { close, isOpen } = showMenu
  // The menu never outlasts the photos that it was called for, nor the way in which they were shown.
  const subject = computed(() =>
    [bigView.isOpen.value, comparison.isOpen.value, ...chosen.value.map(({ key }) => key)].join(),
  )
  let calledFor = ''
  let call: [photo: Photo, event: MouseEvent] | undefined
  watch(subject, (now) => now === calledFor || close())
  watch(products, (now, before) => {
    const isThere = ({ detailId }: SelectionProduct) => now.some((product) => product.detailId === detailId)
    if (!isOpen() || (now.length === before.length && before.every(isThere))) return
    close()
    // called before they had come, it has them now
    if (before.length === 0) open(...call!)
  })

  const removalEntry = (): MenuEntry =>
    view.value.kind === 'deleted'
      ? { text: '恢复', run: () => restore(selection) }
      : { text: '删除', run: () => remove(selection, { asks: true }) }

  /** After a pick staff go on to the next product, so the menu stays. */
  function productEntry(product: SelectionProduct, place: number, isAlone: boolean): MenuEntry {
    const present = () => products.value.find(({ detailId }) => detailId === product.detailId) ?? product
    function run() {
      ignoreSecondClick()
      const holds = holdsChosen(selection, product)
      if (holds || isInFolders(view.value)) close()
      if (view.value.kind === 'deleted') return restore(selection, product)
      return holds ? takeOut(selection, product, isAlone) : pick(selection, product)
    }
    return {
      text: product.productName,
      isApart: place === 0,
      isTicked: () => holdsChosen(selection, product),
      figure: () => present().totalProductCount,
      staysOpen: true,
      run,
    }
  }

  const remarkEntry = ({ key }: Photo): MenuEntry => ({
    text: '修改要求',
    isApart: true,
    run: () => (remark.value = { key, was: chosen.value[0]?.remark ?? '', text: chosen.value[0]?.remark ?? '' }),
  })

  function open(photo: Photo, event: MouseEvent) {
    const isAlone = !marks.value.has(photo.key)
    if (comparison.isOpen.value) comparison.click(photo)
    else if (isAlone) marks.value = new Set([photo.key])
    calledFor = subject.value
    call = [photo, event]
    showMenu(event, [
      removalEntry(),
      ...folders.menuEntries(),
      ...products.value.map((product, place) => productEntry(product, place, isAlone)),
      ...(chosen.value.length === 1 ? [remarkEntry(photo)] : []),
    ])
  }

  // the keyboard's menu key
  useEventListener('contextmenu', (event) => {
    if (event.button !== 2 && !isDialogOpen() && chosen.value[0]) open(chosen.value[0], event)
  })

  return { open, close, isOpen }
}

export type PhotoMenu = ReturnType<typeof usePhotoMenu>
