import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankAnnouncement, isTooLong, tooLongText } from './records'

export const announcementPage = '/announcement'

const lines: [title: string, summary: string, daysAgo: number, status: number][] = [
  ['元旦假期各门店正常营业', '1 月 1 日至 3 日各门店照常拍摄和选片，取件窗口 18:00 关闭。', 1, 0],
  ['成长报告可以生成长图了', '在“我的”里打开任意一份成长报告，点右上角的分享，就能保存成一张长图。', 6, 0],
  ['系统维护通知', '12 月 12 日 23:30 至次日 1:00 进行维护，期间照片可以浏览，暂时不能下载。', 15, 1],
  ['积分兑换新增三款礼品', '新上架的有木质相框、宝宝脚印手模和绘本，数量有限，先到先得。', 22, 0],
  ['谨防冒充客服的电话', '门店不会通过电话索要验证码，也不会要求转账到个人账户。', 47, 0],
]

export function seedAnnouncements({ collection }: Studio) {
  for (const [title, summary, daysAgo, status] of lines.toReversed()) {
    collection('announcements').insert({ title, summary, createTime: minutesAgo(daysAgo * 1440 + 95), status })
  }
}

export const announcementEndpoints = [
  route('get', 'studio/push/list', announcementPage, ({ collection }) =>
    ok(
      collection('announcements')
        .all()
        .toReversed()
        .map(({ summary, ...announcement }) => ({ ...announcement, content: summary })),
    ),
  ),
  route('post', 'studio/push/save', announcementPage, ({ collection, body }) => {
    const form = saveForm(body, blankAnnouncement)
    if (!form.title || !form.summary) return refuse('请输入标题和内容')
    if (isTooLong(form.summary)) return refuse(tooLongText)
    collection('announcements').insert({ ...form, createTime: momentText(), status: 0 })
    return ok()
  }),
  /** Takes it back from the customers; one that was taken back leaves the list. */
  route('get', 'studio/push/del/:id', announcementPage, ({ collection, params }) => {
    const announcement = collection('announcements').find(params.id)
    if (!announcement) return refuse('该公告不存在或已删除')
    if (announcement.status === 0) collection('announcements').patch(params.id, { status: 1 })
    else collection('announcements').remove(params.id)
    return ok()
  }),
]
