import type { Studio } from '../../kernel/records'
import type { Store } from '../records'
import { settingsOf } from '../store-settings/records'

/** A store as every call about stores answers it. Some of its settings travel with it. */
export function storeRow(studio: Studio, store: Readonly<Store>) {
  const { name, phone, logoUrl, managerName, orderInstructions, hasImageServer: _, ...fields } = store
  const { orderDelTime, isMobileCode, validReselect, showPremoney, showProductPrice, isSendMsg, selectScheduleStatus } =
    settingsOf(studio, store.id)
  return {
    ...fields,
    storeName: name,
    store_name: name,
    customerServerMobile: phone,
    logo: logoUrl,
    bossName: managerName,
    bossPhone: store.telephone,
    registTime: store.createTime,
    storeAttach: { orderInstructions },
    orderDelTime,
    isMobileCode,
    validReselect,
    showPremoney,
    showProductPrice,
    isSendMsg,
    selectScheduleStatus,
  }
}
