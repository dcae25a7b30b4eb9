import { contentPlatform } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export interface AnnouncementForm {
  title: string
  summary: string
}

export interface Announcement {
  id: number
  title: string
  /** The `summary` of the form. */
  content: string
  createTime: string
  status: number | string
}

export const announcementStates = codeTable([
  { code: '0', text: '已发布', color: 'success' },
  { code: '1', text: '已删除', color: 'info' },
])

export const loadAnnouncements = () => contentPlatform.get<Announcement[]>('studio/push/list')
export const saveAnnouncement = (form: AnnouncementForm) => contentPlatform.post('studio/push/save', form)
export const deleteAnnouncement = (id: number) => contentPlatform.get(`studio/push/del/${id}`)
