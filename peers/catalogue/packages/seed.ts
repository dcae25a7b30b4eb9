import type { PackageKind } from '../../../src/common/packageKinds'
import type { ProductLine } from '../../../src/common/packageRounds'
import { productNumberOf } from '../../common/catalogue/productNumbers'
import { picture, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { dictTypes, type DictEntry } from '../records'
import {
  blankProduct,
  blankSpot,
  detailTexts,
  flatFormFields,
  packageBasics,
  packageLabels,
  roundFormFields,
  type Package,
  type PackageRound,
} from './records'

/** Kinds above the package types: what is photographed, and the service kind of its orders. */
const priceKinds = [
  ['儿童', 'CHILDPHOTO', 0],
  ['婚纱', 'WEDDINGPHOTO', 1],
  ['孕妇', 'PREGNANTPHOTO', 2],
  ['写真', 'PORTRAITPHOTO', 3],
  ['服务', 'SERVICE', 4],
  ['爱婴', 'BABYCARE', 5],
  ['全家福', 'FAMILYPHOTO', 6],
] as const

interface DemoShooting {
  spots: string[]
  /** Photos taken, kept (-1: all), in the album, retouched; pages of the album. */
  counts: [taken: number, kept: number, album: number, retouched: number, pages: number]
  looks?: number
  products?: string[]
  services?: string[]
}

interface DemoPackage {
  name: string
  types: string[]
  kind?: PackageKind
  price: number
  deposit: number
  original?: number
  years?: number
  motif: Motif
  shootings: DemoShooting[]
  status?: number
  isOnlineBook?: number
  /** What the store front tells of it. */
  told?: Partial<Pick<Package, 'seryAbstract' | 'seryDetail' | 'suitAge' | 'isUseCoupon' | 'detailTexts'>>
}

/** Some packages still have it. */
const deletedType = '团购体验'

const lead = 3
const gift = 2

/** Package types by the price kind above them. */
const childTypes = {
  儿童: ['满月百天', '周岁写真', '儿童写真', '成长套系', '节日主题', deletedType],
  孕妇: ['孕妇写真'],
  全家福: ['亲子全家福'],
}
const childPackages: DemoPackage[] = [
  {
    name: '初见满月纪念',
    types: ['满月百天'],
    price: 899,
    deposit: 200,
    original: 1280,
    motif: 'child',
    isOnlineBook: 1,
    shootings: [
      {
        spots: ['云朵摇篮'],
        counts: [60, 20, 12, 12, 16],
        looks: 2,
        products: ['百天纪念绘本', '云朵亚克力摆台'],
        services: ['上门满月照'],
      },
    ],
  },
  {
    name: '百天小月亮',
    types: ['满月百天'],
    price: 1280,
    deposit: 300,
    original: 1680,
    motif: 'child',
    isOnlineBook: 1,
    shootings: [
      {
        spots: ['云朵摇篮', '奶油客厅'],
        counts: [80, 30, 16, 16, 16],
        looks: 3,
        products: ['彩虹水晶册', '月亮水晶灯', '原木字母摆台'],
      },
    ],
  },
  {
    name: '周岁抓周礼',
    types: ['周岁写真'],
    price: 1680,
    deposit: 500,
    original: 2280,
    motif: 'child',
    isOnlineBook: 1,
    shootings: [
      {
        spots: ['中式书房', '星空帐篷'],
        counts: [120, 45, 24, 24, 20],
        looks: 3,
        products: ['森林圣经册', '唐装小马褂', '三联实木摆台'],
        services: ['加拍一组造型'],
      },
    ],
  },
  {
    name: '周岁森林派对',
    types: ['周岁写真', '节日主题'],
    price: 1980,
    deposit: 500,
    original: 2680,
    motif: 'child',
    shootings: [
      {
        spots: ['森林小屋', '草坪外景'],
        counts: [140, 60, 30, 30, 24],
        looks: 4,
        products: ['星空圣经册', '旋转木马摆台', '欧式白框画'],
      },
    ],
  },
  {
    name: '小王子的星球',
    types: ['儿童写真'],
    price: 1599,
    deposit: 300,
    motif: 'child',
    isOnlineBook: 1,
    shootings: [
      { spots: ['星空帐篷'], counts: [100, 40, 20, 20, 24], looks: 2, products: ['小王子绘本册', '经典拉米娜'] },
    ],
  },
  {
    name: '恐龙探险队',
    types: ['儿童写真'],
    price: 1399,
    deposit: 300,
    motif: 'child',
    shootings: [{ spots: ['恐龙乐园'], counts: [90, 36, 18, 18, 24], looks: 2, products: ['恐龙绘本册', '照片抱枕'] }],
  },
  {
    name: '城堡公主日记',
    types: ['儿童写真'],
    price: 1899,
    deposit: 500,
    motif: 'child',
    isOnlineBook: 1,
    shootings: [
      {
        spots: ['城堡花园', '奶油客厅'],
        counts: [130, 50, 24, 24, 20],
        looks: 4,
        products: ['冰晶水晶册', '香芋公主裙', '星座水晶'],
      },
    ],
  },
  {
    name: '海边的夏天',
    types: ['儿童写真', '节日主题'],
    price: 2280,
    deposit: 500,
    motif: 'scene',
    shootings: [
      {
        spots: ['海边露营'],
        counts: [160, -1, 30, 30, 24],
        looks: 3,
        products: ['童话圣经册', '宝宝成长 MV'],
        services: ['外景跟拍'],
      },
    ],
  },
  {
    name: '三次成长记录',
    types: ['成长套系', '满月百天'],
    price: 3980,
    deposit: 1000,
    original: 5280,
    years: 2,
    motif: 'family',
    isOnlineBook: 1,
    shootings: [
      {
        spots: ['云朵摇篮'],
        counts: [60, 20, 12, 12, 16],
        looks: 2,
        products: ['百天纪念绘本'],
        services: ['上门满月照'],
      },
      { spots: ['奶油客厅'], counts: [80, 30, 16, 16, 16], looks: 3, products: ['彩虹水晶册', '3D 手足印'] },
      {
        spots: ['森林小屋', '中式书房'],
        counts: [120, 60, 24, 24, 20],
        looks: 4,
        products: ['星空圣经册', '照片墙九件套'],
      },
    ],
  },
  {
    name: '五年成长陪伴',
    types: ['成长套系'],
    price: 6980,
    deposit: 2000,
    original: 9800,
    years: 5,
    motif: 'family',
    shootings: Array.from({ length: 5 }, () => ({
      spots: ['草坪外景'],
      counts: [100, 40, 20, 20, 20] as DemoShooting['counts'],
      looks: 2,
      products: ['森林圣经册'],
    })),
  },
  {
    name: '春秋两次约定',
    types: ['成长套系'],
    price: 2680,
    deposit: 800,
    years: 1,
    motif: 'scene',
    shootings: [
      { spots: ['草坪外景'], counts: [100, 40, 20, 20, 20], looks: 2, products: ['森林圣经册'] },
      { spots: ['城市街拍'], counts: [100, 40, 20, 20, 20], looks: 2, products: ['成长台历'], services: ['外景跟拍'] },
    ],
  },
  {
    name: '我们仨亲子时光',
    types: ['亲子全家福'],
    price: 1580,
    deposit: 300,
    motif: 'family',
    isOnlineBook: 1,
    shootings: [
      { spots: ['奶油客厅'], counts: [80, 30, 16, 16, 16], looks: 2, products: ['画布拉米娜', '白衬衫亲子装'] },
    ],
  },
  {
    name: '四世同堂全家福',
    types: ['亲子全家福'],
    price: 2980,
    deposit: 800,
    motif: 'family',
    shootings: [
      { spots: ['中式书房'], counts: [100, 30, 10, 15, 0], looks: 2, products: ['照片墙九件套', '简约黑框画'] },
    ],
  },
  {
    name: '孕味静待花开',
    types: ['孕妇写真'],
    price: 1299,
    deposit: 300,
    motif: 'couple',
    shootings: [{ spots: ['纯色棚'], counts: [80, 30, 16, 16, 16], looks: 3, products: ['彩虹水晶册'] }],
  },
  {
    name: '九块九体验照',
    types: ['儿童写真', deletedType],
    kind: lead,
    price: 9.9,
    deposit: 0,
    original: 299,
    motif: 'camera',
    isOnlineBook: 1,
    shootings: [{ spots: ['纯色棚'], counts: [20, 3, 0, 3, 0], looks: 1, products: ['便携画架'] }],
  },
  {
    name: '生日到店礼',
    types: ['节日主题'],
    kind: gift,
    price: 0,
    deposit: 0,
    motif: 'gift',
    shootings: [{ spots: ['纯色棚'], counts: [15, 1, 0, 1, 0], looks: 1, products: ['变色马克杯'] }],
  },
  {
    name: '老友回馈全家合影',
    types: ['亲子全家福'],
    kind: gift,
    price: 0,
    deposit: 0,
    motif: 'family',
    status: 0,
    shootings: [{ spots: ['奶油客厅'], counts: [20, 2, 0, 2, 0], looks: 1, products: ['胡桃木摆台'] }],
  },
  {
    name: '新春全家福 2025',
    types: ['节日主题'],
    price: 888,
    deposit: 200,
    motif: 'family',
    status: 0,
    shootings: [{ spots: ['中式书房'], counts: [50, 10, 0, 8, 0], looks: 1, products: ['胡桃木摆台', '挂历'] }],
  },
]

const weddingTypes = { 婚纱: ['基地婚纱', '旅拍婚纱', '城市婚纱'], 写真: ['情侣写真'], 孕妇: ['孕期纪念'] }
const weddingPackages: DemoPackage[] = [
  {
    name: '白色誓言',
    types: ['基地婚纱'],
    price: 5999,
    deposit: 1000,
    original: 7999,
    motif: 'couple',
    isOnlineBook: 1,
    shootings: [
      { spots: ['白色教堂'], counts: [120, 60, 40, 40, 36], looks: 3, products: ['极简白婚纱册', '雅致主婚房画'] },
      { spots: ['森林草坪'], counts: [80, 40, 20, 20, 0], looks: 2, products: ['对戒水晶摆台', '迎宾海报'] },
    ],
    told: {
      seryAbstract: '教堂与森林草坪两处取景，一天拍完',
      suitAge: '成人',
      isUseCoupon: '1',
      seryDetail:
        '<h3>拍摄当天</h3><ol><li>8:30 到店化妆</li><li>10:30 白色教堂</li><li>14:00 森林草坪</li></ol><p>遇雨免费改期一次。</p>',
      detailTexts: {
        clothing: '主纱 2 套、轻纱 1 套、礼服 2 套',
        clothingDescription: '男士西装与配饰随套系提供',
        inScene: '教堂礼堂与回廊',
        outScene: '森林草坪',
        sceneDescription: '两处相距 15 分钟车程，含往返接送',
      },
    },
  },
  {
    name: '海岸线旅拍',
    types: ['旅拍婚纱'],
    price: 12800,
    deposit: 3000,
    original: 15800,
    motif: 'scene',
    isOnlineBook: 1,
    shootings: [
      { spots: ['海边日落'], counts: [200, 100, 50, 60, 40], looks: 4, products: ['鎏金婚纱册', '油画布婚房画'] },
      { spots: ['白色教堂'], counts: [100, 50, 20, 20, 0], looks: 2, products: ['父母纪念册'] },
    ],
  },
  {
    name: '城市夜色',
    types: ['城市婚纱'],
    price: 4599,
    deposit: 1000,
    motif: 'couple',
    shootings: [{ spots: ['城市天台'], counts: [100, 40, 24, 30, 36], looks: 3, products: ['极简白婚纱册'] }],
  },
  {
    name: '中式喜嫁',
    types: ['基地婚纱'],
    price: 6688,
    deposit: 1000,
    motif: 'couple',
    shootings: [
      {
        spots: ['中式庭院'],
        counts: [120, 60, 40, 40, 40],
        looks: 3,
        products: ['鎏金婚纱册', '签到卷轴', '照片请柬'],
      },
    ],
  },
  {
    name: '登记照 99',
    types: ['情侣写真'],
    price: 99,
    deposit: 0,
    motif: 'camera',
    isOnlineBook: 1,
    shootings: [{ spots: ['韩式影棚'], counts: [10, 2, 0, 2, 0], looks: 1 }],
  },
  {
    name: '待产的日子',
    types: ['孕期纪念'],
    price: 1599,
    deposit: 300,
    motif: 'couple',
    shootings: [{ spots: ['韩式影棚'], counts: [80, 30, 16, 16, 16], looks: 3, products: ['父母纪念册'] }],
  },
  {
    name: '婚礼季特惠',
    types: ['城市婚纱'],
    price: 3999,
    deposit: 800,
    motif: 'couple',
    status: 0,
    shootings: [{ spots: ['森林草坪'], counts: [80, 30, 20, 20, 36], looks: 2, products: ['极简白婚纱册'] }],
  },
]

export function seedPackages({ collection }: Studio) {
  const kinds = priceKinds.map(([value, dictCode, orderType]) =>
    collection('dictEntries').insert({
      storeId: 0,
      dictType: dictTypes.packageType,
      value,
      parentId: 0,
      dictCode,
      orderType,
    }),
  )

  function addTypes(storeId: number, types: Record<string, string[]>) {
    const added = Object.entries(types).flatMap(([kind, names]) =>
      names.map((value) => ({ value, parentId: kinds.find((entry) => entry.value === kind)!.id })),
    )
    return added.map((type, index) =>
      collection('dictEntries').insert({
        ...type,
        storeId,
        dictType: dictTypes.packageType,
        rank: index + 1,
        isDel: type.value === deletedType ? 2 : 0,
      }),
    )
  }

  function productLine(storeId: number, productName: string): ProductLine {
    const product = collection('products').where({ storeId, productName })[0]!
    const { id, productPrice, productTypeId, pNumber, imgUrl, remark } = product
    return {
      ...blankProduct,
      productId: productNumberOf(id),
      productName,
      productPrice: Number(productPrice),
      productNum: 1,
      productTypeId,
      productType: collection('dictEntries').find(productTypeId)!.value,
      pNumber,
      imgUrl,
      remark,
    }
  }

  function shootingOf(storeId: number, { spots: names, counts, looks, products = [], services = [] }: DemoShooting) {
    const [originalPhotoNum, ruDi, ruCe, refinedNum, pNumber] = counts
    return {
      spots: names.map((scenicName, index) => {
        const { id: scenicId, scenicTypeId, type, level } = collection('spots').where({ storeId, scenicName })[0]!
        return {
          ...blankSpot,
          scenicId,
          scenicName,
          scenicTypeId,
          scenicType: collection('spotCategories').find(scenicTypeId)!.scenicType,
          type,
          level,
          ...(index === 0 && { originalPhotoNum, ruDi, ruCe, refinedNum, pNumber }),
          styleGroups: looks,
          clothGroups: looks,
          clothNum: looks,
        }
      }),
      products: products.map((name) => productLine(storeId, name)),
      services: services.map((name) => productLine(storeId, name)),
    } satisfies PackageRound
  }

  /** The store's service types for what the package types are about. */
  function servedBy(storeId: number, types: Readonly<DictEntry>[]) {
    const kindsOf = types.map(({ parentId }) => kinds.find(({ id }) => id === parentId)!.orderType)
    return collection('serviceTypes')
      .where({ storeId, status: 1 })
      .filter(({ serviceType }) => kindsOf.includes(serviceType))
      .map(({ id, serviceName, serviceType }) => ({ serviceTypeId: id, serviceTypeName: serviceName, serviceType }))
  }

  function addPackages(storeId: number, types: Record<string, string[]>, packages: DemoPackage[]) {
    const stored = addTypes(storeId, types)
    const typesOf = (demo: string[]) => stored.filter(({ value }) => demo.includes(value))
    const added = packages.map(({ name, kind = 1, motif, status = 1, isOnlineBook = 0, ...demo }, index) =>
      collection('packages').insert({
        ...packageBasics,
        ...roundFormFields,
        ...flatFormFields,
        detailTexts,
        storeId,
        sourceStoreId: storeId,
        createTime: minutesAgo((index * 9 + 3) * 24 * 60),
        sort: packages.length - index,
        status,
        isOnlineBook,
        isDownloadOriginalPhoto: '0',
        ...demo.told,
        seryName: name,
        seryPrice: demo.price,
        advanceAmount: demo.deposit,
        originalPrice: demo.original ?? '',
        serviceTerm: demo.years ?? 1,
        viewOriginal: 1,
        viewPreliminary: 1,
        viewIntensive: 2,
        viewDesign: 2,
        falseBrowserNum: 500 + index * 37,
        falseSaleNum: index * 7,
        imgUrls: [picture(motif, name), picture('album', name)],
        coverUrl: picture(motif, name),
        seryTypeIds: typesOf(demo.types).map(({ id }) => id),
        seryServiceTypes: servedBy(storeId, typesOf(demo.types)),
        seryLabelId: kind,
        seryLabel: packageLabels[kind],
        amountType: kind === 1 ? 1 : 0,
        shootings: demo.shootings.map((shooting) => shootingOf(storeId, shooting)),
      } satisfies Omit<Package, 'id'>),
    )
    // customers who look at the first see the others too
    collection('packages').patch(added[0]!.id, { seryRelationIds: added.slice(1, 4).map(({ id }) => id) })
  }
  addPackages(1, childTypes, childPackages)
  addPackages(2, weddingTypes, weddingPackages)
}
