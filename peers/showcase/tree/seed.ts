import { demoFilm, demoPhoto } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { placeIn } from './cases'
import { blankCase, blankHome, blankModule, siteSwitches, type ModuleRecord, type ShowcaseName } from './records'

const storeId = 1

const labels: Record<string, string[]> = {
  年龄: ['满月', '百天', '周岁', '2-3岁', '4-6岁'],
  风格: ['森系', '轻奢', '中国风', '韩式', '复古'],
  场景: ['内景', '外景', '海边', '亲子'],
}

interface Branch {
  name: string
  english?: string
  fields?: Partial<ModuleRecord>
  below?: Branch[]
  /** With the labels of all of them first. */
  cases?: [labels: string, ...names: string[]]
}

const counter: Branch[] = [
  {
    name: '风格案例',
    english: 'STYLE CASES',
    fields: { moduleStorey: 2, moduleStorey1: 2, moduleStorey2: 4 },
    below: [
      { name: '森系自然', cases: ['森系 外景', '林间小鹿', '风铃与蒲公英', '春日野餐会', '树屋的秘密', '麦田守望者'] },
      { name: '轻奢法系', cases: ['轻奢 内景', '凡尔赛的下午茶', '小小钢琴家', '玫瑰庄园', '午后的芭蕾教室'] },
      {
        name: '国风雅韵',
        cases: ['中国风 内景', '锦鲤抱福', '小小状元郎', '江南雨巷', '敦煌飞天小仙女', '福娃闹新春'],
      },
      { name: '韩式简约', cases: ['韩式 内景', '白色衬衫日记', '奶油色的梦', '窗边的光'] },
    ],
  },
  {
    name: '最新客照',
    english: 'LATEST PHOTOS',
    fields: { moduleStorey: 1, moduleStorey1: 2 },
    cases: ['2-3岁 亲子', '糖糖三岁纪念', '和爸爸去露营', '全家福：四世同堂', '双胞胎的生日派对', '海边的第一串脚印'],
  },
  {
    name: '成长纪念',
    english: 'GROWING UP',
    fields: { moduleStorey: 3, moduleStorey1: 1, moduleStorey2: 2, moduleStorey3: 3, caseShowType: 1 },
    below: [
      {
        name: '零到一岁',
        below: [
          { name: '满月照', cases: ['满月', '初见这个世界', '云朵里的小天使', '小脚丫和大手掌'] },
          { name: '百天照', cases: ['百天', '一百天的微笑', '抬头看世界', '向日葵宝宝'] },
          { name: '周岁照', cases: ['周岁', '抓周进行时', '第一块生日蛋糕', '从爬行到站立，三百六十五天的故事'] },
        ],
      },
      {
        name: '一到三岁',
        below: [{ name: '学步日记', cases: ['2-3岁 外景', '摇摇晃晃去冒险', '泥坑里的小猪'] }, { name: '亲子时光' }],
      },
      {
        name: '三到六岁',
        fields: { status: 0 },
        below: [{ name: '毕业纪念', cases: ['4-6岁', '幼儿园的最后一天'] }],
      },
    ],
  },
  {
    name: '技术图',
    english: 'TECHNIQUE',
    fields: { moduleStorey: 1, moduleStorey1: 4, status: 0 },
    cases: ['复古', '伦勃朗光示范', '逆光剪影示范'],
  },
]

const icon = (path: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="#fff" stroke-width="1.8" stroke-linejoin="round"><path d="${path}"/></svg>`,
  )}`
const icons = {
  star: icon('M12 3l2.7 5.8 6.3.8-4.6 4.3 1.2 6.3L12 17l-5.6 3.2 1.2-6.3L3 9.6l6.3-.8z'),
  camera: icon('M3 8h4l2-3h6l2 3h4v11H3zM12 16.5a3.5 3.5 0 1 0 0-7 3.5 3.5 0 0 0 0 7z'),
  gift: icon('M4 11h16v9H4zM3 7h18v4H3zM12 7v13M12 7c-3 0-5-1-4.500-3S11 4 12 7c1-3 4-5 4.500-3S15 7 12 7z'),
}

/** Every store's site begins with it. */
const siteHome = { moduleStorey: 2, isHomePage: 1, moduleLayout: 2 }
const site: Branch[] = [
  {
    name: '首页',
    fields: siteHome,
    below: [{ name: '本月推荐', cases: ['亲子', '本月之星：小满'] }, { name: '门店环境' }],
  },
  {
    name: '风格',
    fields: { moduleStorey: 2, moduleLayout: 3, iconUrl: icons.star },
    below: [{ name: '童话风', fields: { moduleLayout: 3 }, cases: ['森系', '爱丽丝的茶会'] }, { name: '国潮风' }],
  },
  {
    name: '客照',
    fields: { moduleStorey: 1, moduleLayout: 3, iconUrl: icons.camera },
    cases: ['外景', '西湖边的周末'],
  },
  {
    name: '套系',
    fields: { moduleStorey: 1, moduleLayout: 1, iconUrl: icons.gift },
    cases: ['内景', '百天成长套系样片'],
  },
  { name: '活动', fields: { moduleStorey: 1, status: 0 }, cases: ['内景', '六一活动花絮'] },
]

const hiddenCase = '泥坑里的小猪'
const caseWithoutCover = '窗边的光'
const casesWithFilm = ['双胞胎的生日派对', '抓周进行时', '海边的第一串脚印']
/** By the site's module in which it stands too. */
const caseInBoth = { name: '林间小鹿', module: '童话风' }

export function seedShowcases(studio: Studio) {
  const { collection } = studio
  for (const [labelClassName, names] of Object.entries(labels)) {
    const labelClassId = collection('labelGroups').insert({ storeId, labelClassName }).id
    for (const labelName of names) collection('caseLabels').insert({ storeId, labelClassId, labelName })
  }
  const labelId = (labelName: string) => collection('caseLabels').where({ storeId, labelName })[0]!.id

  let number = 0
  /** Every third of the demo's photos stands upright. */
  const upright = (of: number) => demoPhoto(of * 3 + 1)

  function addCase(moduleId: number, caseName: string, labelNames: string[]) {
    const own = number++
    const first = own * 4
    const viewNum = 40 + ((own * 53) % 300)
    const { id } = collection('showcaseCases').insert({
      ...blankCase,
      storeId,
      caseName,
      pictureUrls: Array.from({ length: 5 + (own % 4) }, (_, index) => demoPhoto(first + index)),
      videoUrls: casesWithFilm.includes(caseName) ? [demoFilm] : [],
      coverUrl: caseName === caseWithoutCover ? '' : demoPhoto(first),
      microCoverUrl: upright(own),
      status: caseName === hiddenCase ? 0 : 1,
      labelIds: labelNames.map(labelId),
      caseSize: 0,
      viewNum,
      saveNum: Math.round(viewNum / (4 + (own % 5))),
      websiteCollectNum: Math.round(viewNum / (9 + (own % 7))),
      createTime: minutesAgo((160 - own * 3) * 24 * 60 + own * 17),
      originId: 0,
    })
    placeIn(studio, id, moduleId)
  }

  function addModules(showcase: ShowcaseName, branches: Branch[], parentId = 0, level = 1, coverOf = upright) {
    for (const [place, branch] of branches.entries()) {
      const { name, english = '', fields, below = [], cases: [labelText, ...names] = [''] } = branch
      const cover = showcase === 'site' ? coverOf(number + place) : demoPhoto(number * 5 + 2)
      const { id } = collection('showcaseModules').insert({
        ...blankModule,
        moduleName: name,
        moduleNameEn: english,
        coverUrl: parentId ? cover : '',
        storeId,
        showcase,
        parentId,
        level,
        sort: place + 1,
        isHomePage: 0,
        originId: 0,
        ...fields,
      })
      for (const caseName of names) addCase(id, caseName, labelText.split(' ').filter(Boolean))
      addModules(showcase, below, id, level + 1, fields === siteHome ? (of) => demoPhoto(of * 3) : upright)
    }
  }
  addModules('counter', counter)
  addModules('site', site)
  const [shared] = collection('showcaseCases').where({ storeId, caseName: caseInBoth.name })
  placeIn(studio, shared!.id, collection('showcaseModules').where({ moduleName: caseInBoth.module })[0]!.id)

  const pictures = [0, 9, 15, 21].map(demoPhoto)
  collection('showcaseHomes').insert({
    ...blankHome,
    ...siteSwitches,
    storeId,
    picturePcUrlList: pictures,
    pictureIpadUrlList: pictures.slice(0, 2),
    videoPcUrl: demoFilm,
  })
  for (const store of collection('stores').all()) {
    if (store.id === storeId) continue
    collection('showcaseModules').insert({
      ...blankModule,
      ...siteHome,
      moduleName: '首页',
      storeId: store.id,
      showcase: 'site',
      parentId: 0,
      level: 1,
      sort: 1,
      originId: 0,
    })
  }
  // a store that has only begun
  collection('showcaseHomes').insert({
    ...blankHome,
    ...siteSwitches,
    storeId: 2,
    showType: 2,
    videoPcUrl: demoFilm,
    templateValue: 2,
  })
}

const classes: [name: string, status: number, ...collected: string[]][] = [
  ['想拍的风格', 1, '林间小鹿', '锦鲤抱福', '凡尔赛的下午茶'],
  ['喜欢的服装', 1, '小小状元郎', '锦鲤抱福'],
  ['场景参考', 1, '春日野餐会'],
  ['去年的活动', 0],
]

export function seedCollecting({ collection }: Studio) {
  for (const [place, [classifyName, status, ...names]] of classes.entries()) {
    const { id: classifyId } = collection('collectClasses').insert({ storeId, classifyName, status, sort: place + 1 })
    for (const [index, caseName] of names.entries()) {
      const [record] = collection('showcaseCases').where({ storeId, caseName })
      const createTime = minutesAgo(index * 1440 + place * 300 + 90)
      collection('collections').insert({ storeId, caseId: record!.id, classifyId, clerkId: 2, createTime })
    }
  }
}
