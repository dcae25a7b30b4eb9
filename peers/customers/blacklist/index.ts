import type { Area } from '../../common/area'
import { allowed, own } from '../../common/organisation/access'
import { maskPhones } from '../../common/organisation/phones'
import { isMobile } from '../../common/textCodes'
import { isWithin } from '../../kernel/days'
import { ok, okWith, refuse, route } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { isBlacklisted } from './records'

function seedBlacklist({ collection }: Studio) {
  for (const [name, phone, remark, daysAgo] of [
    ['胡先生', '17100000431', '同行，多次套取活动价格', 46],
    ['曹女士', '17100000862', '砍价活动中恶意刷票', 19],
    ['孟先生', '17100000295', '推销广告', 3],
  ] as const) {
    collection('blacklist').insert({ storeId: 1, name, phone, remark, createTime: minutesAgo(daysAgo * 1417) })
  }
}

const endpoints = [
  route('post', 'blacklist/getAllBlackList', '/blacklist', (call) => {
    const { collection, store, body } = call
    const entries = filterRows(collection('blacklist').where({ storeId: store.id }).toReversed(), body, {
      nameOrPhone: ({ name, phone }, text: string) => mentions(text, name, phone),
    }).filter(({ createTime }) => isWithin(createTime, body.minTime, body.maxTime))
    const isPermission = {
      blacklistAdd: allowed(call, 'blacklist_add'),
      blacklistDelete: allowed(call, 'blacklist_delete'),
    }
    return okWith(pageOf(maskPhones(call, entries, 'phone'), body, 'list'), { isPermission })
  }),
  route('post', 'blacklist/addCustomer', 'blacklist_add', (call) => {
    const entry = saveForm(call.body, { name: '', phone: '', remark: '' })
    if (!entry.name) return refuse('姓名不能为空')
    if (!isMobile(entry.phone)) return refuse('请输入正确手机号码')
    if (isBlacklisted(call, call.store.id, entry.phone)) return refuse('该手机号已在黑名单中')
    call.collection('blacklist').insert({ ...entry, storeId: call.store.id, createTime: momentText() })
    return ok()
  }),
  route<{ ids?: unknown[] }>('post', 'blacklist/delCustomer', 'blacklist_delete', (call) => {
    call.collection('blacklist').remove(...(call.body.ids ?? []).filter((id) => own(call, 'blacklist', id)))
    return ok()
  }),
]

export const blacklist: Area = {
  name: 'blacklist',
  seeds: { blacklist: seedBlacklist },
  menu: [
    {
      directory: '客资',
      name: '黑名单',
      url: '/blacklist',
      roles: ['前台', '门市', '网销'],
      buttons: { add: '新增', delete: { name: '移除', roles: [] } },
    },
  ],
  endpoints: { marketing: endpoints },
}
