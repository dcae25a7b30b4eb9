import { operatorDepartments } from '../../facts/codes'
import { storeTypes } from '../../facts/organisation'
import { roleIds, type RoleName } from '../common/organisation/defaultRoles'
import {
  blankClerk,
  blankStore,
  demoPassword,
  hashPassword,
  levels,
  operatorStoreId,
  type Clerk,
} from '../common/organisation/records'
import { regionOf } from '../common/organisation/regions'
import { avatar, picture, qrCode, seal } from '../demo-files'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'

const founded = '2018-01-02 09:00:00'

const remarks: Record<RoleName, string> = {
  店长: '管理门店，拥有门店的全部权限',
  前台: '接待顾客，登记客资，开单收款',
  平台运营: '平台的运营、销售和客服人员',
  门市: '接单、开单和跟进订单',
  摄影师: '按档期拍摄并导入原片',
  化妆师: '拍摄当天的化妆造型',
  引导师: '拍摄时引导宝宝',
  初修师: '选片前的初修和调色',
  选片师: '陪顾客选片，登记加挑',
  精修师: '精修入册和放大的照片',
  设计师: '相册排版和产品设计',
  网销: '线上获客，提纯客资',
  财务: '审核流水，查看集团各店的收支',
  邀约: '邀约客资进店',
  摄影助理: '布景布光，协助拍摄',
  化妆助理: '服装道具，协助化妆',
  引导助理: '协助引导',
  看版师: '陪顾客看精修、看设计',
  取件员: '验收产品，通知顾客取件',
  超级管理员: '平台的最高权限',
}
const higherLevels: Partial<Record<RoleName, number>> = {
  超级管理员: levels.platformHead,
  平台运营: levels.platformStaff,
  店长: levels.leader,
  财务: levels.leader,
}

const { sales, service } = operatorDepartments
const departments: [id: number, storeId: number, name: string, parentId?: number][] = [
  [1, 1, '门市部'],
  [12, 1, '摄影部'],
  [3, 1, '化妆引导组', 12],
  [19, 1, '摄影助理组', 12],
  [4, 1, '后期部'],
  [5, 1, '设计组', 4],
  [6, 1, '网销部'],
  [7, 1, '财务部'],
  [8, 2, '门市部'],
  [9, 2, '摄影部'],
  [10, 2, '后期部'],
  [13, 3, '门市部'],
  [14, 3, '拍摄制作部'],
  [sales, operatorStoreId, '销售部'],
  [15, operatorStoreId, '销售一部', sales],
  [16, operatorStoreId, '销售二部', sales],
  [17, operatorStoreId, '销售三部', sales],
  [service, operatorStoreId, '客服部'],
  [18, operatorStoreId, '运营部'],
]

const head = { isManager: 1 }

/** In the order of their ids. */
const staff: [name: string, roles: RoleName | RoleName[], departmentId: number, more?: Partial<Clerk>][] = [
  ['周慧敏', '店长', 1, { ...head, orderSystemDelScheme: 1, customerScheduleInform: 1 }],
  ['林晓棠', '前台', 1, { customerScheduleInform: 1 }],
  ['沈知远', '平台运营', 18, head],
  ['陈雨桐', '门市', 1],
  ['许佳宁', '门市', 1],
  ['何嘉树', '摄影师', 12, head],
  ['唐一鸣', '摄影师', 12],
  ['罗子轩', '摄影师', 12],
  ['叶清欢', '化妆师', 3, head],
  ['苏婉儿', '化妆师', 3],
  ['江小鱼', '引导师', 3],
  ['方圆圆', '引导师', 3],
  ['韩墨白', '初修师', 4, { isRead: 0 }],
  ['曹思齐', '初修师', 4, { isRead: 0 }],
  ['温如玉', '选片师', 1],
  ['秦书瑶', '精修师', 4, head],
  ['孟繁星', '精修师', 4],
  ['顾南乔', '设计师', 5],
  ['潘若溪', '网销', 6, head],
  ['邓子涵', '网销', 6],
  ['谢安然', '财务', 7, head],
  ['梁静怡', '店长', 8, head],
  ['宋明轩', '门市', 8],
  ['范冰洁', '摄影师', 9, head],
  ['黎晨曦', '化妆师', 9],
  ['邱泽宇', '精修师', 10, head],
  ['夏知秋', '设计师', 10],

  ['陆小满', '邀约', 6],
  ['程以宁', '邀约', 6],
  ['蒋一帆', '摄影助理', 19],
  ['丁皓', '摄影助理', 19],
  ['白芷', '化妆助理', 3],
  ['田甜', '引导助理', 3],
  ['卢心怡', ['选片师', '看版师'], 1],
  ['傅云舒', '设计师', 5],
  ['钟灵', '看版师', 1],
  ['袁小禾', '取件员', 1],
  ['马骁', '摄影师', 12, { status: 0 }],

  ['乔安琪', '前台', 8],
  ['赵雅雯', '门市', 8],
  ['吕思远', '网销', 8],
  ['任可欣', '邀约', 8],
  ['高牧野', '摄影师', 9],
  ['石磊', '摄影助理', 9],
  ['姚曼', '化妆师', 9],
  ['余小朵', '化妆助理', 9],
  ['贺兰', '引导师', 9],
  ['武亦凡', '初修师', 10],
  ['薛晴', ['选片师', '看版师'], 8],
  ['章悦', '取件员', 8],
  ['毛静', '财务', 8],

  ['郑怀远', '店长', 13, head],
  ['崔颖', ['前台', '取件员'], 13],
  ['尹朵', ['门市', '邀约', '网销'], 13],
  ['侯立', '摄影师', 14, head],
  ['金妍', ['化妆师', '引导师'], 14],
  ['康宁', ['初修师', '精修师', '设计师'], 14],
  ['文慧', ['选片师', '看版师'], 13],

  ['杜衡', '超级管理员', 18],
  ['齐越', '平台运营', 15, head],
  ['庄敏', '平台运营', 15],
  ['严浩', '平台运营', 16, head],
  ['柳青', '平台运营', 16],
  ['雷鸣', '平台运营', 17, head],
  ['安然', '平台运营', service, head],
  ['季晓', '平台运营', service],
  ['舒畅', '平台运营', service],
  ['童欣', '平台运营', service],
]

const stores = [
  {
    id: 1,
    name: '晨光儿童摄影湖滨店',
    storeType: storeTypes.child,
    phone: '0571-88001122',
    ...regionOf('330102'),
    address: '湖滨路 128 号',
    longitude: '120.163500',
    latitude: '30.254600',
    managerName: '周慧敏',
    isOnlineBook: '1',
    createTime: '2019-03-08 10:00:00',
  },
  {
    id: 2,
    name: '晨光婚纱摄影城西店',
    storeType: storeTypes.wedding,
    phone: '0571-88003344',
    ...regionOf('330106'),
    address: '文二西路 56 号',
    longitude: '120.112800',
    latitude: '30.282100',
    managerName: '梁静怡',
    createTime: '2021-05-20 10:00:00',
  },
  {
    id: 3,
    name: '晨光影像滨江店',
    phone: '0571-88005566',
    ...regionOf('330108'),
    address: '江南大道 228 号',
    longitude: '120.211900',
    latitude: '30.208400',
    managerName: '郑怀远',
    hasImageServer: false,
    createTime: '2024-09-28 10:00:00',
  },
  {
    id: operatorStoreId,
    storeGroupId: 2,
    name: '平台运营中心',
    phone: '0571-88000000',
    ...regionOf('330106'),
    address: '西溪路 1 号',
    managerName: '沈知远',
    storeAttribute: 2,
    createTime: founded,
  },
]

const accountOf = (index: number) => String(13_800_000_001 + index)

export function seedOrganisation({ collection }: Studio) {
  const groups = collection('storeGroups')
  groups.insert({ id: 1, name: '晨光影像', managerName: '周慧敏', logoUrl: '', createTime: stores[0]!.createTime })
  groups.insert({ id: 2, name: '平台运营中心', managerName: '沈知远', logoUrl: '', createTime: founded })
  for (const store of stores) {
    collection('stores').insert({
      ...blankStore,
      storeGroupId: 1,
      telephone: accountOf(staff.findIndex(([name]) => name === store.managerName)),
      startTimeAm: '09:00',
      endTimePm: '20:00',
      qrUrl: qrCode(`${store.name}客服`),
      businessLicense: picture('frame', '营业执照'),
      sealUrl: seal(store.name),
      hasImageServer: true,
      ...store,
    })
  }
  for (const [name, remark] of Object.entries(remarks) as [RoleName, string][]) {
    collection('roles').insert({
      id: roleIds[name],
      storeId: operatorStoreId,
      originStoreId: operatorStoreId,
      name,
      remark,
      perms: name === '超级管理员' ? 'SUPER_MANAGER' : '',
      roleLevel: higherLevels[name] ?? levels.staff,
      createTime: founded,
    })
  }
  for (const [id, storeId, departmentName, parentId = 0] of departments) {
    const sort = collection('departments').where({ storeId, parentId }).length + 1
    collection('departments').insert({ id, storeId, parentId, departmentName, sort })
  }
  staff.forEach(([name, roles, departmentId, more], index) =>
    collection('clerks').insert({
      ...blankClerk,
      id: index + 1,
      storeId: collection('departments').find(departmentId)!.storeId,
      departmentId,
      roleIds: [roles].flat().map((role) => roleIds[role]),
      name,
      account: accountOf(index),
      passwordHash: hashPassword(demoPassword),
      headUrl: avatar(name),
      createTime: minutesAgo((780 - index * 6) * 24 * 60 + index * 7),
      ...more,
    }),
  )
  collection('userGroups').insert({ storeId: 1, groupName: '外景小组', clerkIds: [6, 9, 11, 30] })
  collection('userGroups').insert({ storeId: 1, groupName: '周末活动小组', clerkIds: [2, 4, 19, 28] })
}

/** What the stores have made of the rights: roles of their own, and people with one right more or less. */
export function seedOwnRights({ collection }: Studio) {
  const entry = (declaredAs: string) => collection('menuEntries').where({ declaredAs })[0]!.id
  const ownRoles: [storeId: number, name: string, remark: string, entries: string[]][] = [
    [1, '产品专员', '维护产品，不能删除', ['产品套系', '/productList', '/productList#add', '/productList#edit']],
    [1, '实习生', '只能查看套系', ['产品套系', '/priceManage']],
    [2, '产品专员', '只能查看产品', ['产品套系', '/productList']],
  ]
  for (const [storeId, name, remark, entries] of ownRoles) {
    const { id: roleId } = collection('roles').insert({
      storeId,
      originStoreId: storeId,
      name,
      remark,
      perms: '',
      roleLevel: levels.staff,
      createTime: minutesAgo((90 + storeId) * 24 * 60),
    })
    collection('roleGrants').insert({ roleId, storeId, permissionIds: entries.map(entry) })
  }
  const [productKeeper] = collection('roles').where({ storeId: 1 })
  collection('clerks').patch(37, { roleIds: [roleIds.取件员, productKeeper!.id] })
  collection('clerks').patch(4, { granted: [entry('/productList#delete')] })
  collection('clerks').patch(5, { withheld: [entry('/priceManage#edit')] })
}
