import { computed } from 'vue'
import { useContent } from '@/common/content'
import type { StoredFile } from '@/common/uploads'
import { runAction, usePagedList } from '@/core/blocks'
import { omit } from '@/core/helpers/omit'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import {
  deleteBanner,
  loadBanner,
  loadBanners,
  moveBanner,
  saveBanner,
  showBanner,
  type Banner,
  type BannerQuery,
  type BannerRow,
} from './banners.api'

interface BannerForm extends Banner {
  /** Told by the address of what was stored before, and by the field of what is new. */
  isFilm: boolean
}

const blank = (): BannerForm => ({
  bannerName: '',
  type: 1,
  status: 1,
  isJump: 0,
  url: '',
  imgUrl: '',
  isFilm: false,
})

/** A picture's name may begin like a film's ending. */
const isFilm = ({ url, imgUrl }: Pick<BannerRow, 'url' | 'imgUrl'>) => Boolean(imgUrl) && url.indexOf('mp4') > 0

export function useBanners() {
  const list = usePagedList({
    load: loadBanners,
    totalAs: 'totalPage',
    defaults: (): BannerQuery => ({ type: '', bannerName: '', status: '' }),
  })

  const banners = useContent<BannerRow, BannerForm>({
    what: '轮播图',
    list,
    page: 'bannerManage',
    form: {
      blank,
      load: async ({ id }) => mapData(await loadBanner(id), (banner) => ({ ...banner, isFilm: isFilm(banner) })),
      rules: {
        url: required('请选择视频或图片', 'change'),
        bannerName: required('请输入轮播图名称'),
      },
      labels: { bannerName: '名称', url: '图片或视频', status: '是否展示' },
      together: { url: ['imgUrl', 'isFilm'] },
      save: (form) => saveBanner(omit(form, 'isFilm')),
    },
    remove: { ask: '此操作将永久删除该文件, 是否继续?', send: ({ id }) => deleteBanner(id), okText: true },
  })

  /** A store has one film at most. Whichever of the two is chosen first takes the other's field away. */
  const fields = computed(() => {
    const { form, row } = banners.dialog
    const isFilmTaken = list.reply?.hasVideo === 1 && !(row && isFilm(row as BannerRow))
    return { film: form.url ? form.isFilm : !isFilmTaken, picture: !form.url || !form.isFilm }
  })
  function takeFile(isFilm: boolean, { poster = '' }: StoredFile) {
    Object.assign(banners.dialog.form, { isFilm, imgUrl: isFilm ? poster : '' })
  }

  /** The service changes places with the next of all banners, which a search may hide. */
  const isWhole = computed(() => Object.values(list.searched ?? {}).every((condition) => !condition))
  async function move({ id }: BannerRow, isUp: boolean) {
    const isMoved = await runAction({
      send: () => moveBanner(id, isUp),
      okText: '修改顺序成功',
      after: list.reload,
    })
    if (!isMoved) void list.refresh() // a colleague may have changed the order
  }

  async function show({ id }: BannerRow, status: number) {
    const result = await showBanner(id, status)
    void list.refresh()
    return result
  }

  return { list, banners, fields, takeFile, isWhole, move, show, isFilm }
}
