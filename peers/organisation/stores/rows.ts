import type { Store } from '../../common/organisation/records'
import { settingsOf } from '../../common/organisation/storeSettings'
import type { Studio } from '../../kernel/records'

/** The settings that travel with a store and its forms. */
export const carriedSettings = [
  'orderDelTime',
  'isMobileCode',
  'validReselect',
  'showPremoney',
  'showProductPrice',
  'isSendMsg',
] as const

/** A store as every call about stores answers it. */
export function storeRow(studio: Studio, store: Readonly<Store>) {
  const {
    name,
    phone,
    logoUrl,
    managerName,
    orderInstructions,
    hasImageServer: _,
    isDel: _isDel,
    closedTime: _closed,
    ...fields
  } = store
  const settings = settingsOf(studio, store.id)
  return {
    ...fields,
    storeName: name,
    store_name: name,
    customerServerMobile: phone,
    logo: logoUrl,
    typeId: store.typeId === '' ? store.storeType : store.typeId,
    manageName: managerName,
    bossName: store.bossName || managerName,
    bossPhone: store.bossPhone || store.telephone,
    registTime: store.createTime,
    storeAttach: { orderInstructions },
    ...Object.fromEntries(carriedSettings.map((setting) => [setting, settings[setting]])),
    photoScheduleStatus: settings.photoScheduleStatus,
    selectScheduleStatus: settings.selectScheduleStatus,
    lookRefinerScheduleStatus: settings.lookRefinerScheduleStatus,
    lookDesignerScheduleStatus: settings.lookDesignerScheduleStatus,
  }
}
