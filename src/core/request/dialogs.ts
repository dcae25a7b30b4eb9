import { ElMessageBox } from 'element-plus'
import { toast } from '../feedback'

const defaultTitle = '友情提示'

/** Asks; true when the user confirms. */
export function confirmDialog({ title = defaultTitle, content = '您确认删除吗？' } = {}): Promise<boolean> {
  return ElMessageBox.confirm(content, title, {
    confirmButtonText: '确定',
    cancelButtonText: '取消',
    type: 'warning',
  }).then(
    () => true,
    () => false,
  )
}

export const warnToast = (text = defaultTitle) => toast.warning(text)

interface NamedNode {
  name: string
  list?: NamedNode[]
}
type LabelledNode = NamedNode & { label: string; children?: LabelledNode[] }

/** Gives every node of a menu tree the fields that the tree control reads. Changes the nodes in place. */
export function mapTreeLabels(tree: NamedNode[]): LabelledNode[] {
  return tree.map((node) =>
    Object.assign(node, { label: node.name }, node.list && { children: mapTreeLabels(node.list) }),
  )
}
