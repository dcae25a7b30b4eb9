import { dictTypes } from '../../catalogue/records'
import type { Area } from '../../common/area'
import { allowed } from '../../common/organisation/access'
import { operatorStoreId } from '../../common/organisation/records'
import { demoFilm, picture, qrCode, type Motif } from '../../demo-files'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { pages } from '../menu'
import { blankPhotoSet, pictureLists } from './records'

const readers = [pages.samples, pages.customerPhotos]
const gone = refuse('该样片不存在或已下架')

/** The operator's types, with some styles below each. */
const types: Record<string, string[]> = {
  宝宝写真: ['韩式清新', '森系童话', '国风'],
  亲子全家福: ['暖阳居家', '复古胶片'],
  孕妇照: ['极简光影', '法式田园'],
  婚纱写真: ['旅拍', '中式嫁衣', '韩式内景'],
}
type Line = [title: string, type: string, motif: Motif, daysAgo: number, status?: number]
const lines: Line[] = [
  ['霓虹街角（待定稿）', '婚纱写真', 'couple', 1, 0],
  ['小鹿的森林下午茶', '宝宝写真', 'child', 3],
  ['云朵上的百天', '宝宝写真', 'scene', 9],
  ['锦鲤抓周', '宝宝写真', 'gift', 16],
  ['三代同堂的客厅', '亲子全家福', 'family', 22],
  ['爸爸的旧相机', '亲子全家福', 'camera', 31],
  ['等你的第九个月', '孕妇照', 'album', 37],
  ['海风与白纱', '婚纱写真', 'couple', 44],
  ['园林里的红盖头', '婚纱写真', 'frame', 52],
  ['麦田求婚日', '婚纱写真', 'print', 61],
  ['奶油色的午睡', '宝宝写真', 'crystal', 70],
  ['外婆家的院子', '亲子全家福', 'family', 83],
]

function seedSamples({ collection }: Studio) {
  const addEntry = (dictType: string, value: string, parentId: number) =>
    collection('dictEntries').insert({ storeId: operatorStoreId, dictType, value, parentId }).id
  for (const [type, styles] of Object.entries(types)) {
    const id = addEntry(dictTypes.sampleType, type, 0)
    for (const style of styles) addEntry(dictTypes.sampleStyle, style, id)
  }
  for (const [sampleTitle, type, motif, daysAgo, status = 1] of lines.toReversed()) {
    collection('samples').insert({
      ...pictureLists([1, 2, 3, 4].map((number) => picture(motif, `${sampleTitle} ${number}`))),
      buyLinks: JSON.stringify([qrCode(`购买${sampleTitle}`)]),
      lampUrls: JSON.stringify([picture('scene', '灯位图')]),
      videoUrls: JSON.stringify(motif === 'couple' || motif === 'child' ? [demoFilm] : []),
      type: collection('dictEntries').where({ dictType: dictTypes.sampleType, value: type })[0]!.id,
      sampleTitle,
      status,
      createTime: minutesAgo(daysAgo * 1440 + 210),
    })
  }
}

/** Stores find only what is shown. */
const found = (call: Call) =>
  call
    .collection('samples')
    .all()
    .filter(({ status }) => status === 1 || allowed(call, pages.samples))

const endpoints = [
  route('post', 'sorvaneStore/sampleLibrary/list', readers, (call) => {
    const { collection, store, body } = call
    const samples = filterRows(found(call).toReversed(), body, { type: true, sampleTitle: true, status: true })
    const rows = samples
      .filter(({ createTime }) => isWithin(createTime, body.startTime, body.endTime))
      .map(({ id, type, sampleTitle, status, createTime }) => ({
        id,
        status,
        value: collection('dictEntries').find(type)?.value ?? '',
        sample_title: sampleTitle,
        create_time: createTime,
        isUser: collection('sampleShares').where({ storeId: store.id, sampleId: id }).length > 0,
      }))
    return ok(pageOf(rows, body))
  }),
  route('get', 'sorvaneStore/sampleLibrary/findById/:id', readers, (call) => {
    const sample = found(call).find(({ id }) => id === Number(call.params.id))
    return sample ? ok(sample) : gone
  }),
  route('post', 'sorvaneStore/sampleLibrary/createSampleLibrary', pages.samples, ({ collection, body }) => {
    const form = saveForm(body, { ...blankPhotoSet, type: 0, sampleTitle: '', status: 1 })
    if (!form.type || !form.sampleTitle) return refuse('请补全信息')
    const type = Number(form.type)
    const status = Number(form.status)
    collection('samples').insert({ ...form, type, status, createTime: momentText() })
    return ok(null, '添加成功')
  }),
  route('put', 'sorvaneStore/sampleLibrary/updateStatus/:id/:status', pages.samples, ({ collection, params }) => {
    const status = flagOf(params.status)
    return collection('samples').patch(params.id, { status }) ? ok(null, '修改成功') : gone
  }),
  /** Makes a sample one of the store's own customers' photos. */
  route('post', 'sorvaneStore/sampleLibrary/createSampleShare', 'sampleShareList_save', (call) => {
    const { collection, store, body } = call
    const sample = found(call).find(({ id }) => id === Number(body.id))
    if (!sample) return gone
    const shares = collection('sampleShares')
    const { id: sampleId, ...taken } = sample
    if (shares.where({ storeId: store.id, sampleId }).length) return refuse('该样片已在客片共享中')
    const [coverUrl = ''] = JSON.parse(sample.urls) as string[]
    const own = { storeId: store.id, originStoreId: operatorStoreId, sampleId, createTime: momentText() }
    shares.insert({ ...taken, ...own, style: '', coverUrl, status: 1, sort: 0 })
    return ok(null, '已加入客片共享')
  }),
]

export const samples: Area = {
  name: 'samples',
  seeds: { samples: seedSamples },
  endpoints: { openPlatform: endpoints },
}
