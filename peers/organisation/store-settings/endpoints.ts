import { isRetention, settingsOf } from '../../common/organisation/storeSettings'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'

export const storeSettingEndpoints = [
  route('post', 'sorvane/store/setting/getSettingInfo', 'everybody', (call) => ok(settingsOf(call, call.store.id))),
  route<{ autoPushYun?: string }>(
    'post',
    'sorvane/store/setting/saveSettingInfo',
    'administratorlist_customSetting',
    (call) => {
      const { collection, store, body } = call
      const stored = settingsOf(call, store.id)
      const fields = saveForm(body, { ...stored, printerA4: '', printerTriplicate: '' })
      if (!isRetention(fields.orderDelTime)) return refuse('请选择照片的删除时间')
      collection('storeSettings').patch(store.id, {
        ...fields,
        storeId: store.id,
        autoPushYuns: body.autoPushYun?.split(',') ?? [],
      })
      return ok()
    },
  ),
]
