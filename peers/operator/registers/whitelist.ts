import type { WhitelistEntry } from '../../../src/operator/whitelist/whitelist.api'
import { ok, refuse, route } from '../../kernel/endpoint'
import { pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

declare module '../../kernel/records' {
  interface RecordKinds {
    whitelist: WhitelistEntry
  }
}

export const whitelistPage = '/whitelist'
const gone = refuse('该功能不存在或已删除')

const functions: [name: string, address: string, type: WhitelistEntry['type']][] = [
  ['登录', '/user/login', '0'],
  ['发送短信验证码', '/sorvane/sms/sendMessage', '0'],
  ['找回密码', '/user/forgetPassword', '0'],
  ['省市区列表', '/sorvane/AreaInfo/List', '0'],
  ['免费开通门店', '/sorvane/store/addFreeStore', '0'],
  ['客户端版本检查', '/user/getNewElectronVersion', '0'],
  ['活动报名提交', '/crm/goldDataForm/submit', '0'],
  ['登录页', '/login', '1'],
  ['首页', '/home', '1'],
  ['版本更新', '/editionManage', '1'],
  ['帮助中心', '/supportCenter', '1'],
  ['账号设置', '/setInfo', '1'],
]

export function seedWhitelist({ collection }: Studio) {
  functions.forEach(([interfaceName, interfaceAddress, type], index) => {
    const createTime = minutesAgo((400 - index * 23) * 24 * 60 + index * 7)
    collection('whitelist').insert({ interfaceName, interfaceAddress, type, createTime })
  })
}

export const whitelistEndpoints = [
  route('post', 'product/whitelist/list', whitelistPage, ({ collection, body }) =>
    ok(pageOf(collection('whitelist').all().toReversed(), body)),
  ),
  route('get', 'product/whitelist/edit/:id', whitelistPage, ({ collection, params }) => {
    const entry = collection('whitelist').find(params.id)
    return entry ? ok(entry) : gone
  }),
  route('post', 'product/whitelist/save', whitelistPage, ({ collection, body }) => {
    const { type, ...names } = saveForm(body, { interfaceName: '', interfaceAddress: '', type: '1' })
    const form = { ...names, type: type === '0' ? type : '1' } as const
    if (!body.id) collection('whitelist').insert({ ...form, createTime: momentText() })
    else if (!collection('whitelist').patch(body.id, form)) return gone
    return ok()
  }),
  route('get', 'product/whitelist/delete/:id', whitelistPage, ({ collection, params }) => {
    if (!collection('whitelist').find(params.id)) return gone
    collection('whitelist').remove(params.id)
    return ok()
  }),
]
