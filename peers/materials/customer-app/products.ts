import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { articleText } from './articleText'
import { blankProduct, isTooLong, tooLongText } from './records'

export const productPage = '/showcaseProduct'
const gone = refuse('该产品不存在或已删除')

const lines: [name: string, title: string, motif: Motif, introduction: string, price: string, status: number][] = [
  ['水晶相册', '把一年装进一本水晶相册', 'crystal', '十二寸，硬壳水晶封面，内页可平摊。', '1280', 0],
  ['原木相框', '原木相框，越看越暖', 'frame', '北美白橡木，三种尺寸可选。', '268 起', 0],
  ['胎毛笔礼盒', '第一次理发的纪念', 'gift', '紫檀笔杆，附出生信息刻字。', '399', 0],
  ['布艺相册', '软软的布艺相册', 'album', '适合零到三岁，圆角内页不伤手。', '680', 0],
  ['成长视频', '三分钟的成长视频', 'disk', '从满月到周岁，由剪辑师配乐。', '520', 0],
  ['台历', '一家人的新年台历', 'print', '十三张照片，可写字的磨砂纸。', '98', 0],
  ['亲子装租借', '亲子装一日租借', 'clothes', '八个主题，当天归还即可。', '150', 1],
  ['旅拍画册', '一次旅行一本画册', 'scene', '横版满幅，适合风景与人物。', '980', 0],
  ['全家福油画', '照片手绘油画', 'family', '画师手绘，工期四十五天。', '2680', 0],
  ['婚礼纪念册', '十年以后还想翻开', 'couple', '蝴蝶精装，含原声二维码。', '1580', 0],
  ['手机云相册', '随时翻看的云相册', 'camera', '永久保存，可分享给家人。', '赠送', 0],
  ['宝宝手脚印', '留住最小的手和脚', 'child', '环保软泥，附木质底座。', '218', 1],
]

export function seedProducts({ collection }: Studio) {
  for (const [place, [productName, productTitle, motif, introduction, price, status]] of lines.entries()) {
    collection('productArticles').insert({
      productName,
      productTitle,
      hadUrl: picture(motif, productName),
      productIntroduction: introduction,
      productInfo: articleText(motif, productName, [introduction, '到店可以看到实物，也可以请门市把样品带到选片间。']),
      price,
      createDate: minutesAgo((place * 9 + 2) * 1440),
      status,
    })
  }
}

export const productEndpoints = [
  /** A page of them, without its total. */
  route('post', 'studio/sorvaneProduct/list', productPage, ({ collection, body }) => {
    const newestFirst = collection('productArticles')
      .all()
      .toSorted((one, other) => other.createDate.localeCompare(one.createDate))
    return ok(pageOf(newestFirst, body).content)
  }),
  route('get', 'studio/sorvaneProduct/info/:id', productPage, ({ collection, params }) => {
    const product = collection('productArticles').find(params.id)
    return product ? ok(product) : gone
  }),
  route('post', 'studio/sorvaneProduct/save', productPage, ({ collection, body }) => {
    const form = saveForm(body, blankProduct)
    if (!form.productTitle) return refuse('请输入标题')
    if (isTooLong(form.productIntroduction)) return refuse(tooLongText)
    const products = collection('productArticles')
    if (body.id) return products.patch(body.id, form) ? ok() : gone
    products.insert({ ...form, createDate: momentText(), status: 0 })
    return ok()
  }),
  route('get', 'studio/sorvaneProduct/updateStatus', productPage, ({ collection, query }) => {
    if (!['0', '1'].includes(query.status ?? '')) return refuse('状态不正确')
    return collection('productArticles').patch(query.Id, { status: Number(query.status) }) ? ok() : gone
  }),
  route('get', 'studio/sorvaneProduct/delete/:id', productPage, ({ collection, params }) => {
    if (!collection('productArticles').find(params.id)) return gone
    collection('productArticles').remove(params.id)
    return ok()
  }),
]
