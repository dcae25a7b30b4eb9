import { beforeEach, expect, test } from 'vitest'
import { managesMarketing } from '@/common/marketing-account'
import { orderToFind } from '@/common/order-lists/handedOrder'
import type { UserInfo } from '@/common/session'
import { localText, localValue } from '@/core/storage'
import { keepSession } from './keepSession'

const marketLoginInfo = { code: 0, token: 'market', isOffice: 1, userInfo: { isManage: '0' } }
const user = {
  storeId: 2,
  erpToken: 'new',
  universityToken: 'training',
  touristsToken: 'visitor',
  deviceNumber: 7,
  marketLoginInfo,
} as UserInfo

const cookies = () =>
  Object.fromEntries(
    document.cookie
      .split('; ')
      .map((pair) => pair.split('='))
      .filter(([, value]) => value),
  )
const keys = [
  'userinfo',
  'codeZ',
  'settingInfo',
  'FilterList_vrk',
  'erpToken',
  'universityToken',
  'deviceNumber',
  'marketToken',
  'lb',
  'isOffice',
  'manage',
]
const keptAsJson = ['userinfo', 'settingInfo', 'FilterList_vrk', 'deviceNumber', 'isOffice']
const under = (key: string) => (keptAsJson.includes(key) ? localValue<unknown>(key) : localText(key))
const stored = () =>
  Object.fromEntries(keys.map((key) => [key, under(key).get()]).filter(([, value]) => value !== undefined))

const settingInfo = { isOpen: 1 }
const oldMarket = { marketToken: 'old', lb: 'old', isOffice: 0 }
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  const before = { codeZ: '48', FilterList_vrk: [], settingInfo, erpToken: 'old', ...oldMarket }
  for (const [key, value] of Object.entries(before)) under(key).set(value as never)
  orderToFind.set('1')
  for (const name of ['erpToken', 'token', 'touristsToken']) document.cookie = `${name}=old; path=/`
})

const always = { userinfo: user, erpToken: 'new' }
const market = { marketToken: 'market', lb: 'market', isOffice: 1, manage: '1' }

test.each([
  ['password', { deviceNumber: 7, settingInfo, universityToken: 'training', ...market }, { touristsToken: 'old' }, '1'],
  [
    'textMessage',
    { deviceNumber: 7, settingInfo, universityToken: 'training', ...market },
    { touristsToken: 'visitor' },
    '1',
  ],
  ['qrCode', { settingInfo, universityToken: 'training', ...market }, { touristsToken: 'old' }, '1'],
  ['storeSwitch', { universityToken: 'training', ...market }, { touristsToken: 'old' }, undefined],
  ['newEnterprise', { settingInfo, universityToken: 'training', ...market }, {}, '1'],
  ['storeChoice', oldMarket, { touristsToken: 'old', erpToken: 'old', token: 'old' }, undefined],
] as const)('what a session that came by %s leaves', (road, records, ownCookies, order) => {
  keepSession(user, road)
  expect(stored()).toEqual({ ...always, ...records })
  expect(cookies()).toEqual({ erpToken: 'new', token: 'market', ...ownCookies })
  expect(orderToFind.get()).toBe(order)
})

test('without a marketing account its records go, but `manage` stays', () => {
  managesMarketing.set('1')
  keepSession({ ...user, marketLoginInfo: { ...marketLoginInfo, code: 500 } }, 'password')
  expect(Object.keys(stored()).filter((key) => key in market)).toEqual(['manage'])
  expect(cookies().token).toBeFalsy()
})

test('only the text "0" marks a marketing manager; a session without a token keeps the last one', () => {
  const asNumber = { isManage: 0 } as unknown as { isManage: string }
  keepSession({ ...user, erpToken: '', marketLoginInfo: { ...marketLoginInfo, userInfo: asNumber } }, 'password')
  expect(stored()).not.toHaveProperty('manage')
  expect(stored()).toMatchObject({ erpToken: 'old' })
})
