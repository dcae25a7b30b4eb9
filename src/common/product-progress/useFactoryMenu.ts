import { useList, useRowMenu } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { can } from '@/core/session'
import { logProduction } from '../operationLog'
import { loadFactories, type Factory } from '../products'
import { isLeader } from '../roles'
import { identityOf, type Product, type ProgressRow } from './product'
import { changeFactory } from './progress.api'

type Made = Pick<Product, 'id' | 'productName' | 'factoryName'>
const factoryChanged = 151

/** The menu that gives a product to another factory. */
export function useFactoryMenu(changed: () => unknown) {
  const isOffered = can('pickUp_updateProductFactory')
  const factories = useList(loadFactories, { when: () => isOffered })
  const showMenu = useRowMenu()

  async function change(product: Made, row: ProgressRow, { id, factoryName }: Factory) {
    if (!(await changeFactory(product.id, id)).ok) return
    const content = `${product.productName}产品厂家由${product.factoryName ?? ''}变更为${factoryName}`
    await Promise.all([changed(), logProduction(identityOf(row), { actionId: factoryChanged, content })])
  }

  function show(event: MouseEvent, product: Made, row: ProgressRow) {
    if (!isOffered) return
    if (!factories.searched) return void factories.reload()
    if (!factories.rows.length) return void toast.warning('暂无厂家')
    if (!isLeader()) return void toast.error('暂无权限')
    showMenu(
      event,
      factories.rows.map((factory) => ({ text: factory.factoryName, run: () => change(product, row, factory) })),
    )
  }

  return { isOffered, show }
}
