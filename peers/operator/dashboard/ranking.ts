import type { ProvinceCount, RankedStore } from '../../../src/operator/dashboard/ranking.api'
import { storeReportPages } from '../../common/callers'
import type { Store } from '../../common/organisation/records'
import { monthOf } from '../../figures/query'
import { today } from '../../kernel/days'
import { ok, route } from '../../kernel/endpoint'
import { groupBy, pageOf } from '../../kernel/lists'
import { yuan } from '../../kernel/money'
import { storeFigures } from '../reports/storeFigures'
import { franchiseStores, keepersOf } from '../stores/franchiseStores'

/** As maps write it: 内蒙古, where addresses say 内蒙古自治区. */
const provinceOf = ({ provinceName }: Readonly<Store>) =>
  provinceName.replace(/(省|市|(壮族|回族|维吾尔)?自治区|特别行政区)$/, '')

export const rankingEndpoints = [
  route('post', 'sorvane/store/join/map', storeReportPages, (call) => {
    const provinces = groupBy(franchiseStores(call), provinceOf)
    return ok(
      [...provinces].map(([provinceName, stores]): ProvinceCount => ({ provinceName, storeCount: stores.length })),
    )
  }),
  route('post', 'sorvane/micro/erp/income/rank/listByMonth', storeReportPages, (call) => {
    const { provinceName, page, size } = call.body
    const month = { from: `${monthOf(today())}-01 00:00:00`, until: '' }
    const ranked = franchiseStores(call)
      .filter((store) => !provinceName || provinceOf(store) === provinceName)
      .map((store) => ({ store, figures: storeFigures(call, store, month, 'erp') }))
      .toSorted((one, other) => other.figures.income - one.figures.income)
    const { content, totalElements: count } = pageOf(ranked, { pageNumber: page, pageSize: size })
    const list = content.map(({ store, figures: { income, early, addOn } }): RankedStore => {
      const { salesName, kefuName } = keepersOf(call, store.id)
      return {
        id: store.id,
        storeName: store.name,
        amount: yuan(income),
        beforeAmount: yuan(early),
        afterAmount: yuan(addOn),
        totalAmount: yuan(storeFigures(call, store, { from: '', until: '' }, 'erp').income),
        salesName,
        kefuName,
      }
    })
    return ok({ list, count })
  }),
]
