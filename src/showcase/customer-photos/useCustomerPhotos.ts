import { useContent } from '@/common/content'
import { signedInUser } from '@/common/session'
import { usePictureCopies } from '@/common/uploads'
import { useAnswer, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { useSampleStyles, useSampleTypes } from '../sampleTypes'
import {
  deleteShare,
  loadShare,
  loadShares,
  saveShare,
  showShare,
  type SampleShare,
  type ShareQuery,
  type ShareRow,
  type ShareTitleEntry,
} from './photos.api'

interface ShareForm extends Pick<SampleShare, 'sampleTitle' | 'style' | 'coverUrl' | 'status'> {
  type: number | ''
  pictures: string[]
  /** The order of this type and style, where it was changed here. */
  titles: ShareTitleEntry[]
  /** What is kept as it was read. */
  rest: Pick<SampleShare, 'buyLinks' | 'lampUrls' | 'videoUrls' | 'id' | 'createTime'>
}

const blank = (): ShareForm => ({
  type: '',
  style: '',
  sampleTitle: '',
  status: 1,
  coverUrl: '',
  pictures: [],
  titles: [],
  rest: { buyLinks: '[]', lampUrls: '[]', videoUrls: '[]' },
})

export function useCustomerPhotos() {
  const list = usePagedList({
    load: loadShares,
    defaults: (): ShareQuery => ({ type: '', sampleTitle: '' }),
  })

  const copies = usePictureCopies()
  const formOf = (share: SampleShare): ShareForm => {
    const { id, createTime, buyLinks, lampUrls, videoUrls } = share
    return {
      type: share.type,
      style: share.style || '',
      sampleTitle: share.sampleTitle,
      status: Number(share.status) === 0 ? 0 : 1,
      coverUrl: share.coverUrl ?? '',
      pictures: copies.read(share),
      titles: [],
      rest: { id, createTime, buyLinks, lampUrls, videoUrls },
    }
  }

  const photos = useContent<ShareRow, ShareForm>({
    what: '客片',
    list,
    page: 'sampleShareList',
    form: {
      blank,
      load: async ({ id }) => mapData(await loadShare(id), formOf),
      check: ({ type, sampleTitle, pictures }) => (type && sampleTitle && pictures.length ? undefined : '请先补全信息'),
      labels: {
        type: '客片类型',
        style: '客片风格',
        sampleTitle: '标题',
        status: '是否展示',
        coverUrl: '封面',
        pictures: '图片组',
      },
      texts: { type: () => undefined },
      together: { type: ['style', 'titles'] },
      okText: undefined,
      save: ({ pictures, titles, rest, type, ...form }, row) =>
        saveShare({
          ...form,
          ...rest,
          ...copies.listsOf(pictures),
          ...(row && { storeId: signedInUser().storeId }),
          type: Number(type),
          // its own title may have been typed on since
          orderParamsList: titles.map((title) =>
            title.id === rest.id ? { ...title, sampleTitle: form.sampleTitle } : title,
          ),
        }),
    },
    remove: { send: ({ id }) => deleteShare(id), okText: true },
  })

  const types = useSampleTypes('添加客片类型')
  const styles = useSampleStyles('添加客片风格', () => photos.dialog.form.type)
  /** What is ordered and what is chosen below belongs to the type. */
  function followType() {
    Object.assign(photos.dialog.form, { style: '', titles: [] })
  }
  function addStyle() {
    if (photos.dialog.form.type) return styles.add()
    toast.error('请先选择客片类型！')
  }

  const askOrder = useAnswer(() => import('./TitleOrder.vue'))
  async function orderTitles() {
    const { form } = photos.dialog
    if (!form.type) return void toast.error('请先选择客片风格！')
    const titles = await askOrder({
      type: form.type,
      style: form.style,
      newTitle: photos.dialog.isNew ? form.sampleTitle : '',
    })
    if (titles) form.titles = titles
  }

  async function show({ id }: ShareRow, status: number) {
    const result = await showShare(id, status)
    if (result.ok) {
      toast.success(result.msg)
      void list.refresh()
    }
    return result
  }

  return { list, photos, copies, types, styles, followType, addStyle, orderTitles, show }
}
