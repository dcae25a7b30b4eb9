import { marketing, storeApi } from '@/common/apis'
import { idFrom } from '@/core/helpers/numbers'
import { mapData } from '@/core/request'
import { blankOrderForm, type OrderForm, type PriceTier, type SignUpField } from './orderForm'

interface Stored {
  activityInfo: Partial<OrderForm>
  bannerInfo?: { bannerUrl: string }[] | null
  activityStoreEntities?: { storeName?: string; storePrive?: string; storePhone?: string }[] | null
  activityRuleEntity?: PriceTier[] | null
  activityColumnEntities?: SignUpField[] | null
}

const isOn = (flag: unknown) => Number(String(flag) === '1')

/** A stored activity in one piece; what the editor doesn't know of it goes back as it came. */
function toForm(stored: Stored, id: number, kind: number): OrderForm {
  const { activityInfo: info } = stored
  const [store] = stored.activityStoreEntities ?? []
  return {
    ...blankOrderForm(),
    ...info,
    id,
    ...(kind && { activityType: kind }),
    isShow: isOn(info.isShow),
    isRedPacket: isOn(info.isRedPacket),
    isOtherTuan: isOn(info.isOtherTuan),
    bannerUrl: (stored.bannerInfo ?? []).map(({ bannerUrl }) => bannerUrl),
    storeName: store?.storeName ?? '',
    storeAddress: store?.storePrive ?? '',
    storePhone: store?.storePhone ?? '',
    activityRuleEntity: (stored.activityRuleEntity ?? []).map((tier) => ({
      ...tier,
      activityMinNum: String(tier.activityMinNum ?? ''),
      activityPrice: String(tier.activityPrice ?? ''),
    })),
    activityColumnEntities: (stored.activityColumnEntities ?? []).map((field) => ({
      ...field,
      labelName: field.labelName || field.columnName,
    })),
  }
}

export const loadOrderActivity = async (id: string, { activityType }: { activityType?: unknown }) =>
  mapData(
    await marketing.get<Stored>(`renren-fast/generator/activityinfo/activityInfo/${id}`, undefined, {
      fields: { isShow: 'number' },
    }),
    (stored) => toForm(stored, idFrom(id), Number(activityType)),
  )

/** The store goes as a block of its own, and the reply names the activity beside its data. */
export const saveOrderActivity = (sent: object) =>
  marketing.post<{ id?: number }>(
    'renren-fast/generator/activityinfo/save',
    { ...sent, storeName: undefined, storeAddress: undefined, storePhone: undefined },
    { whole: true, quiet: true },
  )

/** The store as a new activity shows it. */
export const loadOwnStore = () =>
  storeApi.get<{ storeName: string; fullAddress: string; customerServerMobile: string } | null>('sorvane/store/info')
