import {
  isOfficeAccount,
  keepMarketingAccount,
  managesMarketing,
  marketingPagesToken,
} from '@/common/marketing-account'
import { lastMenu } from '@/common/menu'
import { orderToFind } from '@/common/order-lists/handedOrder'
import { marketingToken, storedUser, universityToken, type UserInfo } from '@/common/session'
import { forgetGroupStaff } from '@/common/staff/filters/groupStaff'
import { keptSettings } from '@/common/stores/storeSettings'
import { removeCookie, setCookie } from '@/core/cookies'
import { addPermissionStyles, permissionRules } from '@/core/page'
import { storedTabs } from '@/core/router/tabs'
import { sessionKey, sessionStamp, sessionToken, storedRights } from '@/core/session'
import { localValue } from '@/core/storage'
import { markedMenuId } from '../frame/menu/keptMenu'
import { forgetSession } from './endToken'

const storedDevice = localValue<unknown>('deviceNumber')

type Write = (user: UserInfo) => void

const tokenCookie: Write = ({ erpToken }) => {
  if (erpToken) setCookie('erpToken', erpToken, 7)
}
const device: Write = ({ deviceNumber = null }) => storedDevice.set(deviceNumber)
const trainingToken: Write = (user) => {
  if (user.universityToken) universityToken.set(user.universityToken)
}
const visitorCookie: Write = ({ touristsToken }) => {
  if (touristsToken) setCookie('touristsToken', touristsToken)
  else removeCookie('touristsToken')
}
const noVisitorCookie: Write = () => removeCookie('touristsToken')
const noOrder: Write = orderToFind.remove
const noStoreSettings: Write = keptSettings.remove

const noAccount = 500
const marketing =
  (clearCookie: () => void): Write =>
  ({ marketLoginInfo }) => {
    if (marketLoginInfo && Number(marketLoginInfo.code) !== noAccount) return keepMarketingAccount(marketLoginInfo)
    marketingToken.remove()
    marketingPagesToken.remove()
    isOfficeAccount.remove()
    clearCookie()
  }
const emptyCookie = () => setCookie('token', '')
const dropCookie = () => removeCookie('token')
const marketingIfSent: Write = (user) => {
  if (user.marketLoginInfo) marketing(emptyCookie)(user)
}

/** The roads into a store, each with what it writes beside the user record. */
const roads = {
  password: [tokenCookie, device, trainingToken, marketing(emptyCookie)],
  textMessage: [visitorCookie, tokenCookie, device, trainingToken, marketing(emptyCookie)],
  qrCode: [tokenCookie, trainingToken, marketing(dropCookie)],
  storeChoice: [noOrder, noStoreSettings],
  storeSwitch: [noOrder, noStoreSettings, tokenCookie, trainingToken, marketingIfSent],
  newEnterprise: [noVisitorCookie, tokenCookie, trainingToken, marketingIfSent],
} satisfies Record<string, Write[]>

/** Puts the session that the server opened in place. The user record replaces the last one whole. */
export function keepSession(user: UserInfo, road: keyof typeof roads) {
  const former = sessionToken.get()
  const formerKey = sessionKey()
  markedMenuId.remove()
  forgetGroupStaff()
  storedUser.set(user)
  if (user.erpToken) sessionToken.set(user.erpToken)
  for (const write of roads[road]) write(user)
  sessionStamp.set(crypto.randomUUID())
  if (formerKey && former !== sessionToken.get()) void forgetSession(formerKey)
}

/** The opposite: nothing of the session stays in the stores that all windows share. */
export function dropSession() {
  const records = [storedUser, storedRights, permissionRules, lastMenu, markedMenuId, keptSettings, storedDevice]
  const accounts = [universityToken, marketingToken, marketingPagesToken, isOfficeAccount, managesMarketing]
  for (const record of [...records, ...accounts]) record.remove()
  forgetGroupStaff()
  storedTabs.set([])
  for (const name of ['erpToken', 'token', 'touristsToken']) removeCookie(name)
  addPermissionStyles()
  sessionToken.remove()
  sessionStamp.set(crypto.randomUUID())
}
