import { useContent } from '@/common/content'
import { isOperator } from '@/common/roles'
import type { StoredFile } from '@/common/uploads'
import { useList, usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { publishAction, publishStates } from '../publishing'
import {
  deleteVideo,
  loadVideo,
  loadVideoCategories,
  loadVideos,
  publishVideo,
  saveVideo,
  type StudioVideo,
  type VideoForm,
  type VideoQuery,
} from './studioVideos.api'

const blank = (): VideoForm => ({
  id: '',
  categoryId: '',
  videoName: '',
  url: '',
  pictureUrl: '',
  thumbnailUrl: '',
  sources: '',
  fileSize: '',
  mimeType: '',
})

export function useStudioVideos() {
  const hasCategories = isOperator()
  const categories = useList(loadVideoCategories, { when: () => hasCategories })

  const list = usePagedList({
    load: loadVideos,
    defaults: (): VideoQuery => ({ videoName: '', categoryId: '' }),
  })
  const videos = useContent<StudioVideo, VideoForm>({
    what: '视频',
    list,
    form: {
      blank,
      load: ({ id }) => loadVideo(id),
      rules: {
        url: required('请上传视频', 'change'),
        videoName: required('请输入视频名称'),
        categoryId: required('请选择分类', 'change'),
        pictureUrl: required('请上传封面图', 'change'),
      },
      save: saveVideo,
    },
    actions: [publishAction(list, publishStates, ({ id }, status) => publishVideo(id, status))],
    remove: { ask: '此操作将删除该视频信息, 是否继续?', send: ({ id }) => deleteVideo(id) },
  })

  /** The file's name proposes one for the video. */
  function noteFile({ name = '', size = 0 }: StoredFile) {
    const point = name.lastIndexOf('.')
    const { form } = videos.dialog
    form.videoName ||= point > 0 ? name.slice(0, point) : name
    form.mimeType = point > 0 ? name.slice(point + 1) : ''
    form.fileSize = size
  }

  return { list, videos, categories, hasCategories, noteFile }
}
