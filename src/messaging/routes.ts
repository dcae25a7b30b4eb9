import { defineAsyncComponent } from 'vue'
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
    name: 'chatPage',
    path: '/chatPage',
    component: () => import('./chat/staff/ChatPage.vue'),
    meta: { title: '在线客服', isTab: true, keepAlive: true },
  },
  {
    name: 'appPushList',
    path: '/appPushList',
    component: () => import('./app-pushes/AppPushes.vue'),
    meta: { title: 'APP推送', isTab: true, keepAlive: true },
  },
]

/** The staff's line to the customer service, and the box in which the operator's agents answer. */
export const messagingCompanions = [
  defineAsyncComponent(() => import('./chat/staff/StaffConnection.vue')),
  defineAsyncComponent(() => import('./chat/agents/AgentBox.vue')),
]
