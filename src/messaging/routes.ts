import type { RouteRecordRaw } from 'vue-router'
import { ReminderSettings } from '@/customers'

export const messagingScreens: RouteRecordRaw[] = [
  {
    name: 'serviceNotice',
    path: '/serviceNotice',
    component: () => import('./push-rules/PushRulesPage.vue'),
    meta: { title: '推送设置', isTab: true, keepAlive: true },
  },
  {
    name: 'noticeRecord',
    path: '/noticeRecord',
    component: () => import('./push-records/PushRecordsPage.vue'),
    meta: { title: '推送记录', isTab: true, keepAlive: true },
  },
  {
    name: 'remindSetting',
    path: '/remindSetting',
    component: ReminderSettings,
    meta: { title: '客资提醒设置', isTab: true, keepAlive: true },
  },
  {
    name: 'message_page',
    path: '/message_page',
    component: () => import('./system-messages/SystemMessages.vue'),
    meta: { title: '系统消息', isTab: true, keepAlive: true },
  },
  {
    name: 'appPushList',
    path: '/appPushList',
    component: () => import('./app-pushes/AppPushes.vue'),
    meta: { title: 'APP推送', isTab: true, keepAlive: true },
  },
]
