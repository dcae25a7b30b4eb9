import { regionOf } from '../common/organisation/regions'
import { picture, type Motif } from '../demo-files'
import type { Studio } from '../kernel/records'
import { dictTypes } from './records'

type ProductLine = [name: string, price: number, cost: number, size?: string, remark?: string]
type TypeLines = Record<string, ProductLine[]>

const childStore: [category: string, motif: Motif, types: TypeLines][] = [
  [
    '相册',
    'album',
    {
      圣经册: [
        ['星空圣经册', 680, 210, '12 寸 20P', '封面可烫金宝宝姓名'],
        ['森林圣经册', 580, 180, '10 寸 20P'],
        ['童话圣经册', 880, 280, '14 寸 24P', '含皮箱'],
      ],
      水晶册: [
        ['冰晶水晶册', 760, 240, '12 寸 20P'],
        ['彩虹水晶册', 660, 205, '10 寸 16P'],
      ],
      绘本册: [
        ['小王子绘本册', 480, 130, '8 寸 24P', '附宝宝成长记录页'],
        ['恐龙绘本册', 480, 130, '8 寸 24P'],
        ['百天纪念绘本', 398, 105, '8 寸 16P'],
      ],
    },
  ],
  [
    '摆台',
    'frame',
    {
      实木摆台: [
        ['原木字母摆台', 168, 42, '8 寸'],
        ['胡桃木摆台', 198, 55, '10 寸'],
        ['三联实木摆台', 298, 88, '7 寸 × 3'],
      ],
      亚克力摆台: [
        ['云朵亚克力摆台', 128, 30, '8 寸'],
        ['旋转木马摆台', 258, 76, '7 寸', '带音乐盒'],
      ],
    },
  ],
  [
    '放大照',
    'print',
    {
      拉米娜: [
        ['经典拉米娜', 380, 90, '24 寸'],
        ['画布拉米娜', 460, 120, '30 寸'],
        ['无框拉米娜', 320, 78, '20 寸'],
      ],
      框画: [
        ['欧式白框画', 520, 150, '24 寸', '需提前十天下单'],
        ['简约黑框画', 480, 135, '24 寸'],
        ['照片墙九件套', 1280, 390, '组合', '免费上门量尺寸'],
      ],
    },
  ],
  [
    '水晶',
    'crystal',
    {
      水晶摆件: [
        ['星座水晶', 188, 52, '6 寸', '底座可刻生日'],
        ['月亮水晶灯', 268, 80, '8 寸'],
        ['指纹水晶', 158, 40, '5 寸'],
      ],
    },
  ],
  [
    '电子产品',
    'disk',
    {
      U盘: [
        ['木盒 U 盘', 198, 58, '32G', '含全部入底照片'],
        ['卡片 U 盘', 98, 26, '16G'],
        ['水晶 U 盘', 168, 48, '32G'],
      ],
      电子相册: [
        ['音乐电子相册', 298, 40, '3 分钟', '可选背景音乐'],
        ['宝宝成长 MV', 698, 120, '5 分钟'],
        ['数码相框', 588, 320, '10 寸'],
      ],
    },
  ],
  [
    '服装',
    'clothes',
    {
      女宝服装: [
        ['香芋公主裙', 260, 95, '90–130', '可租可售'],
        ['汉服小襦裙', 320, 118, '90–120'],
        ['芭蕾纱裙', 220, 76, '80–120'],
      ],
      男宝服装: [
        ['小绅士西装', 280, 102, '90–130'],
        ['航海水手服', 240, 82, '80–120'],
        ['唐装小马褂', 260, 90, '80–110'],
      ],
      亲子装: [['白衬衫亲子装', 420, 160, '一家三口']],
    },
  ],
  [
    '胎毛纪念品',
    'gift',
    {
      胎毛笔: [
        ['檀木胎毛笔', 298, 85, '一支'],
        ['对笔礼盒', 498, 150, '两支', '含印章'],
      ],
      手足印: [
        ['3D 手足印', 368, 95, '10 寸'],
        ['泥印相框', 198, 45, '8 寸'],
      ],
    },
  ],
  [
    '生活用品',
    'gift',
    {
      抱枕: [
        ['照片抱枕', 98, 28, '40 × 40 cm'],
        ['人形抱枕', 158, 46, '50 cm'],
      ],
      杯具: [['变色马克杯', 68, 16, '330 ml']],
      台历: [
        ['成长台历', 88, 20, '13 张'],
        ['挂历', 128, 32, 'A3 13 张'],
      ],
    },
  ],
  [
    '成长纪念',
    'family',
    {
      成长册: [
        ['出生纪念册', 268, 75, '8 寸 40P', '含产房照页'],
        ['周岁手账本', 158, 42, 'A5 80P'],
        ['十二月相册', 328, 96, '10 寸 24P', '每月一页'],
      ],
      收藏盒: [
        ['乳牙收藏盒', 88, 20, '木制'],
        ['时光宝盒', 398, 130, '大号', '可放胎毛、手环和照片'],
      ],
    },
  ],
  [
    '家居装饰',
    'frame',
    {
      油画: [
        ['手绘宝宝油画', 1680, 620, '50 × 60 cm', '需提前二十天下单'],
        ['数字油画套装', 198, 60, '40 × 50 cm'],
      ],
    },
  ],
  [
    '服务',
    'camera',
    {
      加拍服务: [
        ['加拍一组造型', 300, 0, '一组'],
        ['加精修一张', 30, 0, '一张'],
        ['加入底一张', 20, 0, '一张'],
      ],
      上门服务: [
        ['上门满月照', 599, 0, '一次', '市区内免交通费'],
        ['外景跟拍', 1200, 0, '半天'],
      ],
    },
  ],
  // a category that was set up and has no types yet
  ['节日礼品', 'gift', {}],
]

/** Types that nobody has filed yet. */
const unfiledTypes: TypeLines = {
  相框配件: [
    ['相框挂钩', 10, 2, '一对'],
    ['便携画架', 58, 18, '木制'],
  ],
  包装: [['定制手提袋', 15, 4, '大号']],
}

/** What the wedding store shared with the child store. */
const sharedTypes: TypeLines = {
  迎宾用品: [
    ['宝宝宴迎宾海报', 188, 45, '60 × 90 cm'],
    ['宝宝宴签到卷轴', 128, 36, '1.5 m'],
  ],
}

const discontinued = ['挂历', '航海水手服', '无框拉米娜', '卡片 U 盘']

const weddingStore: typeof childStore = [
  [
    '婚纱相册',
    'album',
    {
      主册: [
        ['鎏金婚纱册', 1680, 520, '18 寸 40P', '含同款皮箱'],
        ['极简白婚纱册', 1380, 410, '16 寸 36P'],
      ],
      子母册: [['父母纪念册', 580, 160, '12 寸 20P']],
    },
  ],
  [
    '婚纱框画',
    'frame',
    {
      主婚房画: [
        ['雅致主婚房画', 980, 290, '36 寸'],
        ['油画布婚房画', 1280, 380, '40 寸'],
      ],
      婚纱摆台: [['对戒水晶摆台', 268, 78, '10 寸']],
    },
  ],
  [
    '婚礼用品',
    'gift',
    {
      迎宾用品: [
        ['迎宾海报', 188, 45, '60 × 90 cm'],
        ['签到卷轴', 128, 36, '1.5 m'],
      ],
      请柬: [['照片请柬', 6, 2, '一张', '五十张起订']],
    },
  ],
]

const factories = [
  ['美印影像制作', '330110', '星桥路 88 号', '汪建国', '13900000101'],
  ['恒艺相册工坊', '330700', '工业园 3 幢', '楼小芳', '13900000102'],
  ['晶彩水晶工艺', '320508', '晶都大道 16 号', '陆一帆', '13900000103'],
] as const

const studios = ['森系影棚', '复古影棚', '纯色影棚', '中式影棚']

export function seedCatalogue({ collection }: Studio) {
  const makers = factories.map(([factoryName, region, address, userName, mobile]) =>
    collection('factories').insert({
      storeId: 1,
      factoryName,
      ...regionOf(region),
      address,
      userName,
      mobile,
      isDel: 0,
    }),
  )

  function addTypes(
    storeId: number,
    categoryId: number | undefined,
    motif: Motif,
    types: TypeLines,
    sourceStoreId = storeId,
  ) {
    for (const [value, lines] of Object.entries(types)) {
      const type = collection('dictEntries').insert({
        storeId,
        dictType: dictTypes.productType,
        value,
        parentId: categoryId ?? 0,
      })
      for (const [productName, price, cost, pNumber = '', remark = ''] of lines) {
        collection('products').insert({
          storeId,
          sourceStoreId,
          productName,
          productPrice: price.toFixed(2),
          purchasePrice: cost ? cost.toFixed(2) : '',
          // a few have no picture, as in every studio
          imgUrl: cost > 10 ? picture(motif, productName) : '',
          categoryId: categoryId ?? '',
          productTypeId: type.id,
          pNumber,
          remark,
          factoryId: cost && storeId === 1 ? makers[type.id % makers.length]!.id : '',
          status: discontinued.includes(productName) ? 1 : 0,
        })
      }
    }
  }
  function addCategories(storeId: number, categories: typeof childStore) {
    for (const [categoryName, motif, types] of categories) {
      addTypes(storeId, collection('productCategories').insert({ storeId, categoryName }).id, motif, types)
    }
  }
  addCategories(1, childStore)
  addTypes(1, undefined, 'gift', unfiledTypes)
  addCategories(2, weddingStore)
  addTypes(1, undefined, 'gift', sharedTypes, 2)

  const addStudio = (storeId: number, value: string) =>
    collection('dictEntries').insert({ storeId, dictType: dictTypes.studio, value, parentId: 0 })
  addStudio(0, '外景')
  for (const studio of studios) addStudio(1, studio)
  addStudio(2, '湖景影棚')
}
