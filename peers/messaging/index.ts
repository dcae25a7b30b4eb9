import type { Area } from '../common/area'
import { appPushEndpoints, seedAppPushes } from './appPushes'
import { chatEndpoints, seedChat } from './chat'
import { pushEndpoints } from './rules'
import { seedPushRules } from './seed'
import { seedSystemMessages, systemMessageEndpoints } from './systemMessages'

export const messaging: Area = {
  name: 'messaging',
  seeds: { pushRules: seedPushRules, systemMessages: seedSystemMessages, appPushes: seedAppPushes, chat: seedChat },
  menu: [
    { directory: '短信', name: '推送设置', url: '/serviceNotice', roles: [] },
    { directory: '短信', name: '推送记录', url: '/noticeRecord', roles: ['前台', '门市'] },
    { directory: '短信', name: '客资提醒设置', url: '/remindSetting', roles: [] },
    { directory: '短信', name: 'APP推送', url: '/appPushList', roles: [] },
    { directory: '系统', name: '在线客服', url: '/chatPage', roles: 'everybody' },
    { directory: '系统', name: '系统消息', url: '/message_page', roles: 'everybody' },
  ],
  endpoints: {
    erpApi: pushEndpoints,
    storeApi: systemMessageEndpoints,
    openPlatform: [...appPushEndpoints, ...chatEndpoints],
  },
}
