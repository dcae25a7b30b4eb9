import { storeTypes } from '../../../facts/organisation'
import { accountHolder, whoSignsInWith } from '../../common/organisation/accounts'
import { hashPassword } from '../../common/organisation/records'
import { regions } from '../../common/organisation/regions'
import { isVisitor } from '../../common/organisation/rights'
import { isMobile, takeTextCode, wrongTextCode } from '../../common/textCodes'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { foundEnterprise } from './enterprise'

/** Kinds of store by the line of business chosen at sign-up; wedding dresses, parties and hotels run combined stores. */
const storeTypeOf: Record<number, number> = { 0: storeTypes.wedding, 1: storeTypes.child }

interface SignUp {
  manageName?: string
  telephone?: string
  validCode?: string
  operateType?: number
  storeName?: string
  provinceName?: string
  cityName?: string
  countryName?: string
}

function addFreeStore(call: Call<SignUp>) {
  const { manageName, telephone, validCode, operateType, storeName, provinceName, cityName, countryName } = call.body
  const isWhole = storeName && manageName && countryName && operateType !== undefined
  if (!isWhole || !isMobile(telephone)) return refuse('请把注册信息填写完整')
  const known = accountHolder(call, telephone)
  if (known && !isVisitor(known)) return refuse('该手机号已注册，请直接登录')
  if (!takeTextCode(call, telephone, validCode)) return wrongTextCode()
  foundEnterprise(
    call,
    {
      name: storeName,
      storeType: storeTypeOf[Number(operateType)] ?? storeTypes.combined,
      phone: telephone,
      address: [provinceName, cityName, countryName].join(''),
      logoUrl: '',
    },
    { id: known?.id, name: manageName, account: telephone, passwordHash: hashPassword(telephone) },
  )
  return ok()
}

function forgetPassword(call: Call<{ username?: string; code?: string; password?: string }>) {
  const { username, code, password } = call.body
  const clerk = whoSignsInWith(call, username)
  if (!clerk) return refuse('该手机号还没有注册')
  if (!password) return refuse('请输入新密码')
  if (!takeTextCode(call, username, code)) return wrongTextCode()
  call.collection('clerks').patch(clerk.id, { passwordHash: hashPassword(password) })
  // whoever knew the old one is out
  call.collection('sessions').removeWhere({ clerkId: clerk.id })
  return ok()
}

export const signUpEndpoints = [
  route('get', 'sorvane/AreaInfo/List', 'open', () => ok(regions)),
  route('post', 'sorvane/store/addFreeStore', 'open', addFreeStore),
  route('post', 'user/forgetPassword', 'open', forgetPassword),
]
