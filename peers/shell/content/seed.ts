import { dictTypes } from '../../catalogue/records'
import { demoFilm, picture, planArchive, qrCode, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const contentLabels = { type: '4', storeId: 0 }
const labels = ['满月百天', '周岁派对', '亲子全家福', '毕业季', '婚纱旅拍', '节日活动']

type CaseLine = [storeName: string, motif: Motif, category: number, views: number, shares: number, signUps: number]
const bestCases: CaseLine[] = [
  ['小鹿乱撞儿童摄影', 'child', 1, 3862, 517, 128],
  ['拾光里亲子影像馆', 'family', 2, 2940, 386, 96],
  ['南城记婚纱摄影', 'couple', 3, 5128, 742, 203],
  ['糖果屋宝贝写真', 'gift', 1, 1876, 264, 71],
  ['一米阳光全家福', 'album', 4, 2215, 301, 84],
  ['森林里儿童摄影', 'scene', 2, 1654, 198, 53],
  ['良辰婚纱旅拍', 'camera', 3, 3307, 455, 117],
]

type LibraryLine = [
  title: string,
  motif: Motif,
  type: number,
  labels: number[],
  isHot: number,
  views: number,
  downs: number,
]
const library: LibraryLine[] = [
  ['秋日亲子野餐会：一次带回 40 个新客的活动方案', 'scene', 0, [3, 6], 1, 2380, 412],
  ['周岁抓周派对布置清单', 'gift', 0, [2], 1, 1965, 533],
  ['全家福日：怎样请爷爷奶奶一起来', 'family', 0, [3], 0, 1420, 208],
  ['满月照到百天照的三次回访话术', 'child', 0, [1], 1, 3102, 890],
  ['毕业季幼儿园进校拍摄流程', 'camera', 0, [4], 0, 1287, 176],
  ['婚纱旅拍客人的行前手册', 'couple', 1, [5], 0, 968, 143],
  ['六一儿童节橱窗陈列方案', 'frame', 0, [6], 0, 742, 95],
  ['把选片变成一场小小的放映会', 'print', 2, [1, 2, 3], 0, 1833, 320],
]

type VersionLine = [num: string, title: string, points: string[], films: string[], status?: number]
const versions: VersionLine[] = [
  ['3.0.0', '培训、薪资和报表', ['商学院里有考试和学习计划', '工资和提成每月自动算好'], [], 0],
  [
    '2.9.4',
    '首页焕新，今天要做的事一眼看清',
    [
      '首页汇总今天的客资、拍摄和选片，不用再逐页去找',
      '快捷方式可以自己添加，拖动换位置',
      '门店二维码可以下载成图片，方便打印张贴',
    ],
    ['两分钟看懂新首页', '怎样整理快捷方式'],
  ],
  ['2.9.3', '照片导入更稳', ['网络断开后可以从中断的地方继续导入', '导入失败的照片会列出原因'], ['断点续传演示']],
  ['2.9.2', '选片窗口支持键盘操作', ['方向键切换照片，空格键选中', '可以把选片结果导出成表格'], []],
  ['2.9.1', '摄控本显示每天的余量', ['日历上直接看到每天还能约几组', '已约满的日期用红色标出'], ['摄控本新功能']],
  ['2.9.0', '会员卡与优惠券', ['充值、消费和退卡都有明细', '活动可以发放优惠券'], []],
  ['2.8.6', '短信模板', ['取件、选片和生日短信可以使用自己的模板'], []],
]

const day = 24 * 60
const labelIds = (ids: number[]) => `,${ids.join()},`

export function seedContent({ collection }: Studio) {
  for (const scheduleLabel of labels) collection('scheduleLabels').insert({ ...contentLabels, scheduleLabel })

  // the newest come first in these lists, and so last into the records
  bestCases.toReversed().forEach(([storeName, motif, caseCategory, browserNum, shareNum, enrollNum], index) =>
    collection('bestCases').insert({
      thumbnailUrl: picture(motif),
      qrCodeUrl: qrCode(`${storeName}的活动`),
      caseType: motif === 'couple' ? 1 : 0,
      caseCategory,
      labelIds: labelIds([1 + (index % labels.length)]),
      storeName,
      browserNum,
      shareNum,
      enrollNum,
      isShow: 1,
      updateTime: minutesAgo((bestCases.length - index) * 3 * day),
    }),
  )
  library.toReversed().forEach(([title, motif, caseType, ids, isHot, falseBrowserNum, falseDownNum], index) =>
    collection('caseLibrary').insert({
      title,
      thumbnailUrl: picture(motif),
      caseType,
      labelIds: labelIds(ids),
      isHot,
      falseBrowserNum,
      falseDownNum,
      realBrowserNum: 0,
      realDownNum: 0,
      zipUrl: planArchive(motif, title),
      zipName: `${title}.zip`,
      zipLength: 0.01,
      content: `<p>${title}。</p><p>方案包含海报和执行清单，下载后可以按门店的情况修改。</p>`,
      isShow: 1,
      updateTime: minutesAgo((library.length - index) * 2 * day),
    }),
  )
  const [product] = collection('dictEntries').where({ dictType: dictTypes.helpProduct })
  const film = (name: string) => ({
    imgUrl: '',
    videoId: collection('media').insert({ name, url: demoFilm, duration: 8, definition: '1' }).id,
  })
  versions.toReversed().forEach(([versionNum, versionTitle, points, films, status = 1], index) =>
    collection('versionNotes').insert({
      versionNum,
      versionTitle,
      versionDescribe: `<p>这一版带来：</p><ul>${points.map((point) => `<li>${point}</li>`).join('')}</ul>`,
      productType: product?.id ?? '',
      videos: JSON.stringify(films.map(film)),
      status,
      createTime: minutesAgo((versions.length - index) * 16 * day - 15 * day),
    }),
  )
}
