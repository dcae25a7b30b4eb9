import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { allowed } from '../access'
import { settingsOf } from './records'

export const storeSettingEndpoints = [
  route('post', 'sorvane/store/setting/getSettingInfo', 'everybody', (call) => ok(settingsOf(call, call.store.id))),
  route<{ autoPushYun?: string }>('post', 'sorvane/store/setting/saveSettingInfo', 'everybody', (call) => {
    const { collection, store, body } = call
    if (!allowed(call, 'administratorlist_customSetting')) return refuse('您没有修改门店设置的权限')
    const stored = settingsOf(call, store.id)
    const fields = saveForm(body, { ...stored, printerA4: '', printerTriplicate: '' })
    collection('storeSettings').patch(store.id, {
      ...fields,
      storeId: store.id,
      autoPushYuns: body.autoPushYun?.split(',') ?? [],
    })
    return ok()
  }),
]
