import { loadPackage } from '@/common/packageRounds'
import { withLists } from '@/core/request'
import { selectionCall, type OrderLine } from '../result.api'

/** A line has further fields, which go back as they came. */
export type PackageLine = Omit<OrderLine, 'source'>

export interface PackageRound {
  growNum: number
  seryId: number
  seryProducts: PackageLine[]
}

interface NewPackage {
  seryPrice: number | string
  seryGrowProducts: PackageRound[]
}

export const loadNewPackage = async (seryId: number) => withLists(await loadPackage<NewPackage>(seryId), 'seryProducts')

export const changePackage = (orderId: number, newSeryId: number, delDetailIds: number[], to: PackageRound[]) =>
  selectionCall('updateSeryProducts', {
    orderId,
    newSeryId,
    delDetailIds,
    orderGrowProducts: to.map(({ growNum, seryId, seryProducts }) => ({
      products: seryProducts.map((line) => ({ ...line, id: null })),
      growNum,
      seryId,
    })),
  })
