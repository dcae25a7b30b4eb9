import { computed, reactive, ref, shallowRef } from 'vue'
import { unfiledCategory } from '@/common/products'
import { runAction } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import type { CallResult } from '@/core/request'
import { canDrop, categoryOf, categoryTree, entryOf, isCategory, isUnfiled, type TreeNode } from './categoryTree'
import { addCategory, deleteCategory, fileType, unfileType } from './products.api'
import type { CategoryList } from './useProductCategories'

export const categoryTab = '1'
export const typeTab = '2'

export function useCategoryDialog(categories: CategoryList) {
  const tree = computed(() => (categories.reply ? categoryTree(categories.reply) : []))

  const tab = ref(categoryTab)
  const blank = () => ({ categoryName: '', parentId: 0, parentName: '', productType: '' })
  const form = reactive(blank())
  /** The node that was clicked: the one to delete. */
  const picked = shallowRef<TreeNode>()

  /** Starts afresh: the dialog was opened, or the other tab. */
  function startAfresh() {
    Object.assign(form, blank())
    picked.value = undefined
    return categories.reload()
  }

  function pick(_: unknown, node: TreeNode) {
    const category = categoryOf(node)
    const productType = isCategory(node) ? '' : entryOf(node).label
    Object.assign(form, { categoryName: '', parentId: category.id, parentName: category.label, productType })
    picked.value = node
    tab.value = typeTab
  }

  const saving = ref(false)
  const change = once(saving)((send: () => Promise<CallResult<unknown>>, okText: string) => runAction({ send, okText }))

  function mistakeInForm() {
    if (tab.value === categoryTab) return form.categoryName ? undefined : '请输入产品类目'
    if (!form.parentId) return '请选择一个产品类目'
    if (form.parentId === unfiledCategory) return '不允许向未分类中添加产品类型'
    return form.productType ? undefined : '请输入产品类型'
  }

  /** A type that was clicked fills its field by itself. */
  const isTyped = () =>
    tab.value === categoryTab
      ? form.categoryName !== ''
      : form.productType !== '' && form.productType !== (picked.value && entryOf(picked.value).label)

  /** True when nothing that was typed is lost. */
  const finish = async () => !isTyped() || (await add()) === true

  async function add() {
    const mistake = mistakeInForm()
    if (mistake) return void toast.error(mistake)
    const isAdded =
      tab.value === categoryTab
        ? await change(() => addCategory(form.categoryName), '添加产品类目成功')
        : await change(() => fileType(form.parentId, form.productType), '添加产品类型成功')
    if (!isAdded) return
    form.categoryName = form.productType = ''
    await categories.reload()
    return true
  }

  async function removePicked() {
    const node = picked.value
    if (!node) return
    const { id } = entryOf(node)
    const isDeleted = isCategory(node)
      ? await change(() => deleteCategory(id), '删除类目成功')
      : await change(() => unfileType(id), '删除类型成功')
    if (isDeleted) await startAfresh()
  }

  // the tree asks again and again while the pointer stays over a node
  let warnedOver: unknown
  function allowsDrop(dragged: TreeNode, target: TreeNode, place: 'prev' | 'inner' | 'next') {
    const leavesItsCategory = !isCategory(dragged) && !isUnfiled(dragged) && !isCategory(target) && isUnfiled(target)
    if (leavesItsCategory && warnedOver !== target.data) toast.warning('已入类目的产品类型不能移入未分类')
    warnedOver = leavesItsCategory && target.data
    return canDrop(dragged, target, place)
  }

  async function refile(dragged: TreeNode, target: TreeNode) {
    if (isUnfiled(target)) return
    const { id, label } = entryOf(dragged)
    const isMoved = await change(async () => {
      const taken = await unfileType(id)
      return taken.ok ? fileType(categoryOf(target).id, label, id) : taken
    }, '移入类目成功')
    // it may have left its old category without reaching the new one
    if (!isMoved) await categories.reload()
  }

  return {
    tree,
    tab,
    form,
    picked,
    saving,
    startAfresh,
    pick,
    add,
    finish,
    removePicked,
    allowsDrop,
    refile,
  }
}
