import { openPlatform } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export const mediaStates = codeTable([
  { code: 0, text: '展示', color: 'success' },
  { code: 1, text: '不展示', color: 'info' },
  { code: 2, text: '未审核', color: 'warning' },
])

export interface CommentPicture {
  id: number
  url: string
  status: number
}

export interface CommentVideo {
  id: number
  videoUrl: string
  status: number
}

export const loadMedia = (commentId: string) =>
  openPlatform.anyCode.get<{ url: CommentPicture[] | null; fileUrl: CommentVideo | null }>('/studio/comment/url', {
    commentId: encodeURIComponent(commentId),
  })

/** Whether the customers' app shows a picture or the video of a comment. */
export function saveState(commentId: string, media: CommentPicture | CommentVideo, status: string) {
  const { id } = media
  return 'videoUrl' in media
    ? openPlatform.post('/studio/comment/fileUrl/save', {
        url: '/studio',
        status,
        id,
        commentId,
        videoUrl: media.videoUrl,
      })
    : openPlatform.post('/studio/comment/url/save', { url: media.url, status, id, commentId })
}
