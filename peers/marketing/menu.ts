import type { Page } from '../common/page'

export const activityList = '/activityList'
/** To make activities, and to change them. */
export const mayEditActivities = 'activityList_edit'

export const activityPages: Page[] = [
  {
    directory: '营销',
    name: '活动列表',
    url: activityList,
    sort: 10,
    // whoever selects or designs makes previews and albums of the photos
    roles: ['前台', '门市', '网销', '选片师', '设计师'],
    buttons: { edit: '制作与编辑' },
  },
]

/** The screens that show the goods for inviting friends, the tiers of an activity among them. */
export const withRewardGoods = [activityList]
