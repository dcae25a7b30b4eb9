import { contentAudits, labelTypes } from '../../../facts/content'
import { operatorStoreId } from '../../common/organisation/records'
import { picture, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankMaterial, materialTypes, type Material } from './records'

const { waiting, passed, refused } = contentAudits
/** Only for the store itself, or how far it has got on its way to all stores. */
type Offer = 'own' | typeof waiting | typeof passed | typeof refused

type ArticleLine = [title: string, label: string, motif: Motif, offer?: Offer]
const articles: Record<number, ArticleLine[]> = {
  1: [
    ['满月照什么时候拍最好', '满月', 'child', passed],
    ['拍满月照前一天要准备什么', '满月', 'child'],
    ['满月宝宝睡不踏实怎么办', '满月', 'child', waiting],
    ['百天照的五个经典动作', '百天', 'child', passed],
    ['百天宝宝抬头练习', '百天', 'child'],
    ['百天照穿什么：三套不出错的搭配', '百天', 'clothes', passed],
    ['周岁照怎样拍出不一样', '周岁', 'gift', passed],
    ['抓周都抓些什么', '周岁', 'gift'],
    ['周岁宝宝不肯配合时的六个办法', '周岁', 'child', refused],
    ['宝宝怕生，第一次进影棚', '宝宝照', 'camera', passed],
    ['给宝宝拍照的光线', '宝宝照', 'scene'],
    ['二胎家庭的合影', '全家福', 'family', passed],
    ['三代同堂怎么站', '全家福', 'family'],
    ['全家福的服装颜色', '全家福', 'clothes', waiting],
    ['爷爷奶奶的第一张全家福', '全家福', 'album', passed],
    ['春节全家福预约开始了', '春节', 'gift'],
    ['六一儿童节外景踩点', '儿童节', 'scene', waiting],
  ],
  2: [
    ['婚纱照旺季要提前多久预约', '婚纱照', 'couple', passed],
    ['试纱当天的注意事项', '婚纱照', 'clothes'],
    ['新郎西装怎样挑', '婚纱照', 'clothes', passed],
    ['旅拍目的地：大理的四季', '旅拍', 'scene', passed],
    ['旅拍行李清单', '旅拍', 'album'],
    ['海边旅拍怎样防晒', '旅拍', 'scene'],
    ['高原旅拍前一周的准备', '旅拍', 'scene', waiting],
    ['内景婚纱照的三种风格', '内景', 'couple'],
    ['一束光的内景肖像', '内景', 'camera', passed],
    ['孕妈照与婚纱照可以一起拍吗', '内景', 'family'],
    ['拍婚纱照前一晚怎样护肤', '婚纱照', 'couple'],
    ['和爸妈一起拍婚纱照', '全家福', 'family'],
    ['七夕限定外景', '七夕', 'couple', waiting],
  ],
  [operatorStoreId]: [['2026 年亲子摄影趋势', '拍摄攻略', 'print', passed]],
}

const talks: Record<number, [text: string, label: string, offer?: Offer][]> = {
  1: [
    [
      '您好，我是湖滨店的顾问。宝宝现在多大了？不同月龄适合的拍法不一样，我先发您几组同龄的客片看看。',
      '首次联系',
      passed,
    ],
    ['上次您说周末才有空，这周日上午还有一个时段，我先帮您留到今晚八点，可以吗？', '二次跟进'],
    ['选片不用着急，先把每一组里最喜欢的一张挑出来，剩下的我们再一起比较。', '选片', waiting],
    ['照片已经做好了，周末来取还可以顺便给宝宝免费量身高体重。', '售后', refused],
  ],
  2: [
    ['恭喜两位！婚期定在几月？我按月份给您推荐合适的外景。', '首次联系', waiting],
    ['精修效果您先看这三张，确认风格以后我们再修其余的。', '选片', passed],
  ],
}

const imageTexts: Record<number, [text: string, label: string, motifs: Motif[], offer?: Offer][]> = {
  1: [
    ['一百天，会抬头了，也会笑了。', '百天', ['child', 'gift', 'clothes'], passed],
    ['今天的小寿星有点困。', '周岁', ['child', 'gift']],
    ['三代人，同一个笑容。', '全家福', ['family', 'album', 'frame', 'print'], waiting],
  ],
  2: [
    ['风很大，你的手很暖。', '旅拍', ['couple', 'scene', 'camera'], waiting],
    ['内景也有好天气。', '内景', ['couple', 'frame']],
  ],
}

const bodyOf = (title: string, motif: Motif) =>
  `<p>来店里的客人常常问起：${title}。我们把摄影师和引导师的经验整理在这里。</p>` +
  `<p><img src="${picture(motif, title)}" alt=""></p>` +
  '<p>拍摄前和门店顾问说说您的想法，当天就能少等一会儿，多拍几组。</p>'

export function seedMaterials({ collection }: Studio) {
  function add(storeId: number, label: string, offer: Offer, fields: Partial<Material>) {
    const place = collection('materials').all().length
    const time = minutesAgo((70 - place) * 2000)
    const [found] = collection('labels').where({ storeId, labelType: labelTypes.store, labelName: label })
    const isSeen = offer === 'own' || offer === passed
    collection('materials').insert({
      ...blankMaterial,
      ...fields,
      storeId,
      labelIds: found ? [found.id] : [],
      isSync: offer === 'own' ? 0 : 1,
      auditStatus: offer === 'own' ? waiting : offer,
      issuedTime: time,
      createTime: time,
      shareNum: isSeen ? (place * 37) % 90 : 0,
      collectNum: isSeen ? (place * 23) % 40 : 0,
    })
  }
  for (const storeId of [operatorStoreId, 2, 1]) {
    for (const [title, label, motif, offer = 'own'] of articles[storeId] ?? []) {
      add(storeId, label, offer, {
        materialType: materialTypes.article,
        content: title,
        summary: `${title}？看完这篇，心里就有数了。`,
        coverUrl: picture(motif, title),
        thumbnailUrl: picture(motif, title),
        description: bodyOf(title, motif),
        sourcesDetail: '门店原创',
      })
    }
    for (const [content, label, offer = 'own'] of talks[storeId] ?? []) {
      add(storeId, label, offer, { materialType: materialTypes.talk, content })
    }
    for (const [content, label, motifs, offer = 'own'] of imageTexts[storeId] ?? []) {
      const imgUrlList = motifs.map((motif) => picture(motif, content))
      add(storeId, label, offer, { materialType: materialTypes.imageText, content, imgUrlList })
    }
  }
}
