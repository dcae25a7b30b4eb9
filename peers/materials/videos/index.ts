import { categoryTypes, publishStates } from '../../../facts/content'
import type { Area } from '../../common/area'
import { appPushPage } from '../../common/callers'
import { isOperator, own } from '../../common/organisation/access'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { categoryNameOf } from '../categories'
import { isDecision, type PublishState } from '../publishing'
import { blankVideo } from './records'

const page = '/studioVideo'
const gone = refuse('该视频不存在或已删除')

type VideoLine = [name: string, motif: Motif, source: string, state: PublishState, daysAgo: number, views: number]
const lines: VideoLine[] = [
  ['一岁生日的小小演奏会', 'child', '门店拍摄', 'published', 2, 862],
  ['影棚里的一天：从布景到成片', 'camera', '门店拍摄', 'published', 9, 1540],
  ['爸爸第一次给我扎辫子', 'family', '客户授权', 'published', 21, 2317],
  ['海边旅拍花絮', 'couple', '门店拍摄', 'takenDown', 48, 977],
  ['新主题预告：麦田', 'scene', '门店拍摄', 'draft', 0, 0],
]

function seedVideos({ collection }: Studio) {
  const [category] = collection('contentCategories').where({ categoryType: categoryTypes.video })
  for (const [videoName, motif, sources, state, daysAgo, browsingNum] of lines.toReversed()) {
    collection('studioVideos').insert({
      ...blankVideo,
      storeId: 1,
      categoryId: category?.id ?? '',
      videoName,
      url: demoFilm,
      pictureUrl: picture(motif, videoName),
      thumbnailUrl: picture(motif, videoName),
      sources,
      fileSize: 1_204_311,
      mimeType: 'mp4',
      status: publishStates[state],
      releaseTime: state === 'draft' ? '' : minutesAgo(daysAgo * 1440 + 75),
      browsingNum,
      shareNum: Math.round(browsingNum / 9),
      getNum: Math.round(browsingNum / 70),
      commendNum: Math.round(browsingNum / 5),
    })
  }
}

/** Only the operator files videos under categories. */
function refusalOf(call: Call, { videoName, url, pictureUrl, categoryId }: typeof blankVideo) {
  if (!videoName || !url || !pictureUrl) return refuse('请上传视频和封面图，并填写名称')
  return isOperator(call) && !categoryId ? refuse('请选择分类') : undefined
}

const endpoints = [
  route('post', 'studio/video/list', [page, appPushPage], (call) => {
    const videos = call.collection('studioVideos').where({ storeId: call.store.id }).toReversed()
    const found = filterRows(videos, call.body, { videoName: true, categoryId: true })
    const rows = found.map((video) => ({ ...video, categoryName: categoryNameOf(call, video.categoryId) }))
    return ok(pageOf(rows, call.body))
  }),
  route('get', 'studio/video/category/list', page, ({ collection }) =>
    ok(collection('contentCategories').where({ categoryType: categoryTypes.video })),
  ),
  route('get', 'studio/video/detail/:id', page, (call) => {
    const video = own(call, 'studioVideos', call.params.id)
    return video ? ok(video) : gone
  }),
  route('post', 'studio/video/save', page, (call) => {
    const form = saveForm(call.body, blankVideo)
    const refusal = refusalOf(call, form)
    if (refusal) return refusal
    const counts = { browsingNum: 0, shareNum: 0, getNum: 0, commendNum: 0 }
    const unpublished = { ...counts, storeId: call.store.id, status: publishStates.draft, releaseTime: '' }
    call.collection('studioVideos').insert({ ...form, ...unpublished })
    return ok()
  }),
  route('post', 'studio/video/update', page, (call) => {
    const video = own(call, 'studioVideos', call.body.id)
    const form = saveForm(call.body, blankVideo)
    if (!video) return gone
    const refusal = refusalOf(call, form)
    if (!refusal) call.collection('studioVideos').patch(video.id, form)
    return refusal ?? ok()
  }),
  route('get', 'studio/video/updateStatus/:status/:id', page, (call) => {
    const { status = '', id } = call.params
    const video = own(call, 'studioVideos', id)
    if (!video) return gone
    if (!isDecision(status)) return refuse('状态不正确')
    const releaseTime = status === publishStates.published ? momentText() : video.releaseTime
    call.collection('studioVideos').patch(video.id, { status, releaseTime })
    return ok()
  }),
  route('get', 'studio/video/delete/:id', page, (call) => {
    if (!own(call, 'studioVideos', call.params.id)) return gone
    call.collection('studioVideos').remove(call.params.id)
    return ok()
  }),
]

export const studioVideos: Area = {
  name: 'studioVideos',
  seeds: { videos: seedVideos },
  menu: [{ directory: '素材', name: '视频管理', url: page, roles: ['前台', '门市'] }],
  endpoints: { openPlatform: endpoints },
}
