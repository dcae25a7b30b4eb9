import { expect, test } from 'vitest'
import { areas } from '@/areas'
import { storedRights } from '@/core/session'
import { openScreen, openStudio, type Role } from './screen'

/** For services that tell every flag that there is, and answer what these pages are about. */
const beyond = ['permission/getPermissionCss data(authPer(*))', 'moduleShare/list data(*)', 'storeGroup/list data(*)']

const buttons = () => [...document.querySelectorAll('main button')].map((button) => button.textContent?.trim())

test.each<[string, Role]>([
  ['role', '店长'],
  ['administratorlist', '店长'],
  ['usergroup', '店长'],
  ['moduleShare', '店长'],
  ['storeIntroduction', '店长'],
  ['storeData', '店长'],
  ['productList', '店长'],
  ['serviceType', '店长'],
  ['processBoard', '店长'],
  ['sampleShareList', '店长'],
  ['bannerManage', '店长'],
  ['orderManualManage', '店长'],
  ['groupAccounts', '平台运营'],
  ['franchiseStoreAdmin', '平台运营'],
])('no button of %s is missing because the service knows no flag for it', async (page, as) => {
  openStudio({ as })
  const few = storedRights.get()!
  openStudio({ as, beyond })
  const { close } = await openScreen(areas.screens, { route: `/${page}` })
  const all = buttons()
  close()
  storedRights.set(few)
  await openScreen(areas.screens, { route: `/${page}` })
  expect(buttons()).toEqual(all)
  expect(all.length).toBeGreaterThan(1)
})
