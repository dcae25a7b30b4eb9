import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { shareWithKinds } from '../../common/sharing'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { pages } from '../menu'
import { blankBanner, blankTrainingBanner, type Banner } from './records'

const gone = refuse('该轮播图不存在或已删除')

type Line = [storeId: number, name: string, motif: Motif, status?: number, type?: number]
const lines: Line[] = [
  [1, '秋日亲子季', 'family'],
  [1, '周岁派对套系', 'gift'],
  [1, '新影棚开放日', 'camera', 0],
  [1, '会员商城', 'album', 1, 10],
  [2, '海边旅拍', 'couple'],
  [2, '婚纱新款到店', 'frame'],
]

function seedBanners({ collection }: Studio) {
  const common = { ...blankBanner, createTime: minutesAgo(26 * 1440) }
  lines.forEach(([storeId, bannerName, motif, status = 1, type = 1], place) =>
    collection('banners').insert({
      ...common,
      storeId,
      originStoreId: storeId,
      bannerName,
      status,
      type,
      sort: place + 1,
      url: picture(motif, bannerName),
      createTime: minutesAgo((lines.length - place) * 4 * 1440 + 90),
    }),
  )
  collection('banners').insert({
    ...common,
    storeId: 1,
    originStoreId: 1,
    bannerName: '影棚里的一天',
    sort: lines.length + 1,
    url: demoFilm,
    imgUrl: picture('camera', '影棚里的一天'),
  })
  for (const [bannerName, motif] of [
    ['新人训练营', 'album'],
    ['灯光大师课', 'camera'],
    ['门店经营周', 'print'],
  ] as const) {
    collection('trainingBanners').insert({
      bannerName,
      type: 1,
      status: 1,
      isJump: 0,
      url: picture(motif, bannerName),
      createTime: minutesAgo(40 * 1440),
    })
  }
}

const bannersOf = ({ collection, store }: Pick<Call, 'collection' | 'store'>) =>
  collection('banners')
    .where({ storeId: store.id })
    .toSorted((one, other) => one.sort - other.sort)
const isFilm = ({ url, imgUrl }: Pick<Banner, 'url' | 'imgUrl'>) => Boolean(imgUrl) && url.includes('.mp4')
const nextSort = (studio: Studio, storeId: number) =>
  Math.max(
    0,
    ...studio
      .collection('banners')
      .where({ storeId })
      .map(({ sort }) => sort),
  ) + 1

const storeEndpoints = [
  route('post', 'banner/pictureList', pages.banners, (call) => {
    const banners = bannersOf(call)
    const found = filterRows(banners, call.body, { bannerName: true, status: true, type: true })
    const { content, ...page } = pageOf(found, call.body)
    const rows = content.map(({ id, type, bannerName, url, imgUrl, status, sort, createTime, originStoreId }) => ({
      id,
      type,
      url,
      imgUrl,
      status,
      sort,
      banner_name: bannerName,
      create_time: createTime,
      originStoreName: call.collection('stores').find(originStoreId)?.name ?? '',
    }))
    const pageable = { pageNumber: (Number(call.body.pageNumber) || 1) - 1, pageSize: Number(call.body.pageSize) || 10 }
    return ok({ ...page, content: rows, pageable, hasVideo: Number(banners.some(isFilm)) })
  }),
  route('get', 'banner/findById/:id', pages.banners, (call) => {
    const banner = own(call, 'banners', call.params.id)
    return banner ? ok(banner) : gone
  }),
  route('post', 'banner/createPicture', 'bannerManage_save', (call) => {
    const { collection, store, body } = call
    const form = saveForm(body, blankBanner)
    if (!form.url || !form.bannerName) return refuse('请补全轮播图信息')
    if (body.id && !own(call, 'banners', body.id)) return gone
    const hasFilm = bannersOf(call).some((banner) => banner.id !== body.id && isFilm(banner))
    if (isFilm(form) && hasFilm) return refuse('只能有一个视频轮播图')
    const origin = { storeId: store.id, originStoreId: store.id, createTime: momentText() }
    if (body.id) collection('banners').patch(body.id, form)
    else collection('banners').insert({ ...form, ...origin, sort: nextSort(call, store.id) })
    return ok()
  }),
  route('delete', 'banner/delete/:id', 'bannerManage_delete', (call) => {
    if (!own(call, 'banners', call.params.id)) return gone
    call.collection('banners').remove(call.params.id)
    return ok(null, '删除成功')
  }),
  /** 1 takes a banner up, 0 down. */
  route('put', 'banner/updateSort/:direction/:id', pages.banners, (call) => {
    const banners = bannersOf(call)
    const place = banners.findIndex(({ id }) => id === Number(call.params.id))
    const isUp = call.params.direction === '1'
    const banner = banners[place]
    const neighbour = banners[place + (isUp ? -1 : 1)]
    if (!banner) return gone
    if (!neighbour) return refuse(isUp ? '已经是第一个' : '已经是最后一个')
    call.collection('banners').patch(banner.id, { sort: neighbour.sort })
    call.collection('banners').patch(neighbour.id, { sort: banner.sort })
    return ok()
  }),
  route('put', 'banner/updateStatus/:id/:status', pages.banners, (call) => {
    const banner = own(call, 'banners', call.params.id)
    if (!banner) return gone
    call.collection('banners').patch(banner.id, { status: flagOf(call.params.status) })
    return ok()
  }),
  route<{ ids?: number[]; storeTypes?: number[] }>('post', 'banner/share', 'bannerManage_save', (call) => {
    const banners = (call.body.ids ?? []).flatMap((id) => own(call, 'banners', id) ?? [])
    const result = shareWithKinds(call, call.body.storeTypes, banners, (banner, target) => {
      const present = call.collection('banners').where({ storeId: target.id })
      if (present.some(({ url }) => url === banner.url)) return `“${banner.bannerName}”已存在`
      if (isFilm(banner) && present.some(isFilm)) return '已有视频轮播图'
      const sort = nextSort(call, target.id)
      const theirs = { id: undefined, storeId: target.id, sort, createTime: momentText() }
      call.collection('banners').insert({ ...banner, ...theirs })
    })
    return ok(result)
  }),
]

const trainingEndpoints = [
  // the name that the page sends tells the kind of list, no title
  route('post', 'university/banner/list', pages.trainingBanners, ({ collection, body }) =>
    ok(filterRows(collection('trainingBanners').all().toReversed(), body, { status: true })),
  ),
  route('get', 'university/banner/findById/:id', pages.trainingBanners, ({ collection, params }) => {
    const banner = collection('trainingBanners').find(params.id)
    return banner ? ok(banner) : gone
  }),
  route('post', 'university/banner/save', pages.trainingBanners, ({ collection, body }) => {
    const form = saveForm(body, blankTrainingBanner)
    if (!form.url || !form.bannerName) return refuse('请补全轮播图信息')
    if (body.id) return collection('trainingBanners').patch(body.id, form) ? ok() : gone
    collection('trainingBanners').insert({ ...form, createTime: momentText() })
    return ok()
  }),
  route('delete', 'university/banner/delete/:id', pages.trainingBanners, ({ collection, params }) => {
    if (!collection('trainingBanners').find(params.id)) return gone
    collection('trainingBanners').remove(params.id)
    return ok(null, '删除成功')
  }),
]

export const banners: Area = {
  name: 'banners',
  seeds: { banners: seedBanners },
  endpoints: { erpApi: storeEndpoints, openPlatform: trainingEndpoints },
}
