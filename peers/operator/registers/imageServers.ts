import type { ImageServerRow } from '../../../src/operator/image-servers/imageServers.api'
import type { Store } from '../../common/organisation/records'
import { keepSheet } from '../../common/sheets'
import { imageServerOf } from '../../common/stages/imageServer'
import { blankImageServer, blankServerSetup, newestProgram, type ServerSetup } from '../../common/stages/records'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, mentions, mergeForm, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { sortRows } from '../../kernel/sorting'
import { imageServerPage } from '../registerPages'
import { franchiseStoreOf, franchiseStores, keepersOf } from '../stores/franchiseStores'

const programs = [newestProgram, newestProgram, '3.5.0', newestProgram, '3.4.1']
const disks = [3726, 1863, 7452, 931]
/** How much of its disk is in use, in percent. */
const shares = [38, 64, 97, 22, 81, 55, 99, 46, 73]

/** Every store but the newest has its server; one without staff is never signed in to, and shows an address of its own. */
export function seedImageServers(studio: Studio) {
  const { collection } = studio
  const stores = franchiseStores(studio).filter(({ storeGroupId }) => storeGroupId !== 1)
  for (const [turn, { id }] of stores.slice(0, -4).entries()) {
    const totalSpace = disks[turn % disks.length]!
    const imgServerVersion = programs[turn % programs.length]!
    const { serviceName } = keepersOf(studio, id)
    collection('imageServers').insert({
      ...blankImageServer,
      id,
      totalSpace,
      usedSpace: Math.round((totalSpace * shares[turn % shares.length]!) / 100),
      needUpgrade: Number(imgServerVersion !== newestProgram),
      upgradeStatus: Number(turn % 4 !== 2),
      setup: {
        ...blankServerSetup,
        imgServer: collection('clerks').where({ storeId: id }).length ? '' : `192.168.${turn % 3}.${20 + turn}:8088`,
        imgServerVersion,
        createUser: serviceName,
        updateUser: serviceName,
        remoteAccount: turn % 2 ? '' : String(512_034_778 + turn * 7_310_927),
        remoteCode: turn % 2 ? '' : `demo${turn}`,
        ipFixed: Number(turn % 3 > 0),
      },
    })
    collection('stores').patch(id, { hasImageServer: true })
  }
}

function rowOf(call: Call, { id, name }: Readonly<Store>) {
  const { setup, upgradeStatus, totalSpace, usedSpace } = imageServerOf(call, id)
  const imgServer = setup.imgServer || call.services.imageServer
  const freeSpace = totalSpace - usedSpace
  return { ...setup, imgServer, id, storeId: id, storeName: name, upgradeStatus, totalSpace, freeSpace }
}

function findServers(call: Call) {
  const { body } = call
  const rows = franchiseStores(call).flatMap((store) => (store.hasImageServer ? rowOf(call, store) : []))
  const found = filterRows(rows, body, {
    searchText: ({ storeName, imgServer, remoteAccount, remark }, text) =>
      mentions(text, storeName, imgServer, remoteAccount, remark),
    isLatest: ({ imgServerVersion }, isLatest) => (imgServerVersion === newestProgram) === (Number(isLatest) === 1),
    minSpace: ({ freeSpace }, least) => freeSpace >= Number(least),
    maxSpace: ({ freeSpace }, most) => freeSpace <= Number(most),
  })
  const direction = Number(body.sort) === 1 ? 'desc' : 'asc'
  return sortRows(found, [{ property: String(body.sortType ?? ''), direction }])
}

const sheetColumns = [
  { field: 'storeName', label: '门店' },
  { field: 'imgServer', label: '服务器地址' },
  { field: 'imgServerVersion', label: '服务版本号' },
  { field: 'totalSpace', label: '磁盘总空间(G)' },
  { field: 'freeSpace', label: '磁盘可用空间(G)' },
  { field: 'threadCount', label: '线程数' },
  { field: 'importCount', label: '同时导入个数' },
  { field: 'imgUpdatePort', label: '升级服务端口号' },
  { field: 'jarPath', label: '安装包路径' },
  { field: 'uploadPath', label: '上传文件路径' },
  { field: 'createUser', label: '初始配置人' },
  { field: 'updateUser', label: '更新配置人' },
  { field: 'remark', label: '备注' },
]

const names = Object.keys(blankServerSetup) as (keyof ServerSetup)[]
const mayBeEmpty = ['imgServer', 'remoteAccount', 'remoteCode', 'remark']

function saveServer(call: Call) {
  const { collection, body, services } = call
  const storeId = body.id ?? body.storeId
  const store = franchiseStoreOf(call, storeId)
  if (!store) return refuse(storeId ? '该门店不存在或已删除' : '请选择门店')
  if (!body.id && store.hasImageServer) return refuse(`${store.name}已经登记了图片服务器`)
  if (!body.id && !body.imgServer) return refuse('请输入服务器地址')
  const sent = mergeForm<ServerSetup>(body, names)
  const typed = Object.entries(sent).map(([name, value]) => [
    name,
    typeof blankServerSetup[name as keyof ServerSetup] === 'number' ? Number(value) : String(value),
  ])
  const isWhole = names.every((name) => name in sent || mayBeEmpty.includes(name))
  if (!isWhole || typed.some(([, value]) => Number.isNaN(value))) return refuse('请把服务器信息填写完整')

  const known = imageServerOf(call, store.id).setup
  const setup: ServerSetup = {
    ...known,
    remark: '',
    remoteAccount: '',
    // a save without a code leaves it, as long as there is an account
    remoteCode: sent.remoteAccount ? known.remoteCode : '',
    ...Object.fromEntries(typed),
  }
  if (setup.imgServer === services.imageServer) setup.imgServer = ''
  collection('imageServers').patch(store.id, {
    setup,
    upgradeStatus: flagOf(body.upgradeStatus),
    needUpgrade: Number(setup.imgServerVersion !== newestProgram),
  })
  collection('stores').patch(store.id, { hasImageServer: true })
  return ok()
}

export const imageServerEndpoints = [
  route('post', 'imgServerMonitor/getServerStores', imageServerPage, (call) =>
    ok(pageOf(findServers(call) satisfies ImageServerRow[], call.body)),
  ),
  route('post', 'imgServerMonitor/saveServerStores', imageServerPage, saveServer),
  route('post', 'imgServerMonitor/exportServerStores', imageServerPage, async (call) =>
    ok(await keepSheet(call, `图片服务器_${today()}`, sheetColumns, findServers(call))),
  ),
]
