import { computed, ref } from 'vue'
import { useFormDialog, useLink, useList } from '@/core/blocks'
import { onNextUser } from '@/core/nextUser'
import { mapData, notSent } from '@/core/request'
import { loadMedia, saveState, type CommentPicture, type CommentVideo } from './commentMedia.api'

/** The comment that was looked at last: the screen shows it again when it is opened without one. */
let lastComment = ''
onNextUser(() => (lastComment = ''))

export function useCommentMedia() {
  const commentId = ref('')
  useLink((query) => (commentId.value = String(query.commentId ?? '') || lastComment))

  const pictures = useList(
    async () => {
      const asked = commentId.value
      const result = await loadMedia(asked)
      if (result.ok) lastComment = asked
      return mapData(result, ({ url, fileUrl }) => ({ list: url, video: fileUrl }))
    },
    { about: () => commentId.value, when: () => commentId.value },
  )
  const videos = computed(() => ({
    rows: [pictures.reply?.video ?? []].flat(),
    loading: pictures.loading,
    failed: pictures.failed,
    reload: pictures.reload,
  }))

  const formOf = ({ status }: CommentPicture | CommentVideo) => ({ status: String(status) })
  const review = useFormDialog<{ status: string }, CommentPicture | CommentVideo>({
    blank: () => ({ status: '' }),
    fromRow: formOf,
    async read(media) {
      await pictures.refresh()
      const rows = 'videoUrl' in media ? videos.value.rows : pictures.rows
      const now = rows.find(({ id }) => id === media.id)
      return pictures.failed ? notSent : { ok: true, data: now && formOf(now), msg: '' }
    },
    judges: true,
    save: ({ status }, media) => saveState(commentId.value, media!, status),
    okText: '操作成功',
    list: pictures,
  })

  return { commentId, pictures, videos, review }
}
