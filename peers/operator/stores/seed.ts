import { operatorDepartments } from '../../../facts/codes'
import { storeTypes } from '../../../facts/organisation'
import { roleIds } from '../../common/organisation/defaultRoles'
import { staffAtWork } from '../../common/organisation/presence'
import { blankClerk, demoPassword, hashPassword, operatorStoreId, type Store } from '../../common/organisation/records'
import { regionOf } from '../../common/organisation/regions'
import { avatar, picture, qrCode } from '../../demo-files'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { foundStore } from '../../organisation/stores/foundStore'
import { franchiseStores } from './franchiseStores'

/** The ids of those whose printed forms differ from everybody's. */
const withOwnForms = [5179, 5762, 388, 499]

/** By the district in which each stands; the last two are new today. */
const lines = `
310104 小鹿儿童摄影徐汇店 儿童 顾明月
310115 云上婚纱摄影浦东店 婚纱 陆景行
110105 初见婚纱摄影朝阳店 婚纱 白羽然
110108 糖果树影像海淀店 综合 宋亦辰
120101 海河婚纱摄影和平店 婚纱 孟庭轩
130102 时光里儿童摄影长安店 儿童 霍思远
140105 晋韵婚纱摄影小店店 婚纱 郝文博
210102 北方之恋婚纱摄影沈河店 婚纱 佟立言
210202 贝壳儿童摄影中山店 儿童 曲靖涵
220102 雪绒花儿童摄影南关店 儿童 金书衡
230102 冰城之约婚纱摄影道里店 婚纱 尹秋实
320104 梧桐影像秦淮店 综合 夏侯宁
320508 园林婚纱摄影姑苏店 婚纱 沈听澜
320205 泡泡儿童摄影锡山店 儿童 钱书瑶
330203 三江影像海曙店 综合 应晓峰
330302 瓯江儿童摄影鹿城店 儿童 项子默
340102 徽影婚纱摄影瑶海店 婚纱 汪若琳
340104 棉花糖儿童摄影蜀山店 儿童 胡亦清
350203 鹭岛婚纱摄影思明店 婚纱 林予墨
350102 榕树下儿童摄影鼓楼店 儿童 郑书意
360102 滕王阁影像东湖店 综合 熊予安
370102 泉城婚纱摄影历下店 婚纱 孔祥宁
370202 浪花儿童摄影市南店 儿童 于海洋
410105 中原儿童摄影金水店 儿童 郭铭轩
410102 花好月圆婚纱摄影中原店 婚纱 冯知微
410305 牡丹影像涧西店 综合 洛子川
420106 江城婚纱摄影武昌店 婚纱 黄映川
420102 小太阳儿童摄影江岸店 儿童 熊初晴
430102 星城儿童摄影芙蓉店 儿童 彭子衿
430103 橘子洲婚纱摄影天心店 婚纱 谭月白
440106 羊城儿童摄影天河店 儿童 何嘉怡
440305 鹏程婚纱摄影南山店 婚纱 赖俊熙
440604 岭南影像禅城店 综合 梁咏诗
450103 青秀山婚纱摄影青秀店 婚纱 韦思齐
500103 山城婚纱摄影渝中店 婚纱 冉东阳
510104 锦里儿童摄影锦江店 儿童 罗以沫
510107 蓉城婚纱摄影武侯店 婚纱 蒲若谷
530102 春城影像五华店 综合 段秋岚
610103 长安儿童摄影碑林店 儿童 秦晚晴
610113 雁塔婚纱摄影雁塔店 婚纱 雷子涵
`
const kinds: Record<string, number> = {
  儿童: storeTypes.child,
  婚纱: storeTypes.wedding,
  综合: storeTypes.combined,
}
const newToday = 2
const minutesOfDay = 24 * 60

/** Stores all over the country, each an enterprise of its own. Only those with forms of their own have staff. */
export function seedFranchiseStores(studio: Studio) {
  const rows = lines.trim().split('\n')
  for (const [turn, line] of rows.entries()) {
    const [district = '', name = '', kind = '', managerName = ''] = line.split(' ')
    const telephone = String(13_900_000_101 + turn)
    const isNew = turn >= rows.length - newToday
    const store = foundStore(studio, {
      ...(withOwnForms[turn] && { id: withOwnForms[turn] }),
      ...regionOf(district),
      name,
      managerName,
      telephone,
      phone: `400-820-${String(1024 + turn * 37)}`,
      address: `人民路 ${turn * 7 + 8} 号`,
      startTimeAm: '09:30',
      endTimePm: '20:30',
      storeType: kinds[kind]!,
      storeSerialNumber: `SF${String(turn + 1).padStart(4, '0')}`,
      qrUrl: qrCode(`${name}客服`),
      businessLicense: picture('frame', '营业执照'),
      createTime: isNew ? momentText() : minutesAgo((rows.length - turn) * 19 * minutesOfDay + turn * 41),
    })
    if (!isNew) noteSignIn(studio, store, turn)
  }
  for (const id of withOwnForms) addManager(studio, studio.collection('stores').find(id)!)
}

/** Every ninth store hasn't been seen for weeks. */
function noteSignIn({ collection }: Studio, { id: storeId, managerName: clerkName }: Readonly<Store>, turn: number) {
  collection('devices').insert({
    storeId,
    device: `02:00:5e:20:${String(turn + 10)}:01`,
    sorvaneStudioVersion: '2.9.4',
    clerkName,
    loginTime: minutesAgo(turn * 37 + 20 + (turn % 9 === 8 ? 40 * minutesOfDay : 0)),
    remoteAccount: '',
    remotePassword: '',
  })
}

function addManager({ collection }: Studio, { id: storeId, managerName, telephone, createTime }: Readonly<Store>) {
  collection('clerks').insert({
    ...blankClerk,
    storeId,
    departmentId: collection('departments').where({ storeId })[0]!.id,
    name: managerName,
    account: telephone,
    passwordHash: hashPassword(demoPassword),
    headUrl: avatar(managerName),
    roleIds: [roleIds.店长],
    createTime,
  })
}

/** Each store has its people at the operator's, but for one that is new today. */
export function seedStoreServices(studio: Studio) {
  const { collection } = studio
  const operators = staffAtWork({ collection }, { storeId: operatorStoreId })
  const { sales, service } = operatorDepartments
  const salesIds = collection('departments')
    .where({ parentId: sales })
    .map(({ id }) => id)
  const sellers = operators.filter(({ departmentId }) => salesIds.includes(departmentId))
  const servers = operators.filter(({ departmentId }) => departmentId === service)
  const [operations] = operators
  for (const [turn, { id: storeId }] of franchiseStores(studio).slice(0, -1).entries()) {
    collection('storeServices').insert({
      storeId,
      saleUserId: sellers[turn % sellers.length]!.id,
      marketUserId: sellers[(turn + 2) % sellers.length]!.id,
      serviceUserId: servers[turn % servers.length]!.id,
      operationsUserId: operations!.id,
      technicalUserId: operations!.id,
    })
  }
}
