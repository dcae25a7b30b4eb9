import { useContent } from '@/common/content'
import { exportList, sendKnowing, usePagedList } from '@/core/blocks'
import { useHeaderFilters, type GridColumn } from '@/core/grid'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import {
  exportServers,
  loadServers,
  saveServer,
  type ImageServerRow,
  type ServerForm,
  type ServerQuery,
} from './imageServers.api'

const blank = (): ServerForm => ({
  storeId: null,
  imgServer: '',
  imgServerVersion: '',
  threadCount: '',
  importCount: '',
  imgUpdatePort: '',
  jarPath: '',
  uploadPath: '',
  pathSize: '',
  pathIndex: '',
  createUser: '',
  updateUser: '',
  remoteAccount: '',
  remoteCode: '',
  remark: '',
  fireWallStatus: 1,
  sleepStatus: 0,
  autoExecute: 0,
  ipFixed: 0,
  upgradeStatus: 0,
})

/** An empty setting reads as firewall on, and the others off. */
const formOf = (row: ImageServerRow): ServerForm => ({
  ...row,
  fireWallStatus: row.fireWallStatus === 0 ? 0 : 1,
  sleepStatus: Number(row.sleepStatus === 1),
  autoExecute: Number(row.autoExecute === 1),
  ipFixed: Number(row.ipFixed === 1),
  upgradeStatus: Number(row.upgradeStatus === 1),
})

const rules = {
  imgServerVersion: required('请输入服务版本号'),
  threadCount: required('请输入线程数'),
  importCount: required('请输入同时导入个数'),
  imgUpdatePort: required('请输入升级服务端口号'),
  jarPath: required('请输入安装包路径'),
  uploadPath: required('请输入上传文件路径'),
  pathSize: required('请输入上传文件路径个数'),
  pathIndex: required('请输入当前使用上传路径序号'),
  createUser: required('请输入初始配置人'),
  updateUser: required('请输入更新配置人'),
}

export const serverLabels = {
  storeId: '门店',
  imgServer: '服务器地址',
  imgServerVersion: '服务版本号',
  threadCount: '线程数',
  importCount: '同时导入个数',
  imgUpdatePort: '升级服务端口',
  jarPath: '安装包路径',
  uploadPath: '上传文件路径',
  pathSize: '上传路径个数',
  pathIndex: '当前路径序号',
  createUser: '初始配置人',
  updateUser: '更新配置人',
  remoteAccount: '远程账号',
  remoteCode: '远程访问码',
  remark: '备注',
  fireWallStatus: '防火墙',
  sleepStatus: '休眠',
  autoExecute: '自动启动',
  ipFixed: '固定IP',
  upgradeStatus: '允许升级',
}

const onOff = (status: number) => (status ? '开' : '关')
const switchTexts = {
  fireWallStatus: onOff,
  sleepStatus: onOff,
  autoExecute: onOff,
  ipFixed: onOff,
  upgradeStatus: onOff,
  remoteCode: () => undefined,
}

const blankQuery = (): ServerQuery => ({
  searchText: '',
  isLatest: '',
  minSpace: '',
  maxSpace: '',
  sortType: '',
  sort: '',
})

/** Photos lie on the server that a store has: another in its place doesn't know them. */
const lossBy = async ({ storeId, imgServer }: ServerForm) =>
  mapData(
    await loadServers({ ...blankQuery(), pageNumber: 1, pageSize: 10_000 }),
    ({ content }: { content?: ImageServerRow[] | null }) => {
      const present = content?.find((server) => server.storeId === storeId)?.imgServer
      const isLost = present && present !== imgServer
      return isLost && `该门店已登记图片服务器 ${present}，保存后会被替换，原有照片可能无法访问。`
    },
  )

export function useImageServers(columns: GridColumn<ImageServerRow>[]) {
  const list = usePagedList({
    load: loadServers,
    defaults: blankQuery,
    totalAs: 'totalPage',
    check({ minSpace, maxSpace }) {
      if (!minSpace && !maxSpace) return undefined
      const isRange = minSpace && maxSpace && Number(maxSpace) > Number(minSpace)
      return isRange ? undefined : '磁盘可用空间数据填写有误，请重新输入'
    },
  })

  const servers = useContent<ImageServerRow, ServerForm>({
    what: '图片服务器',
    titles: { add: '新增', edit: '编辑' },
    list,
    form: {
      blank,
      fromRow: formOf,
      rules,
      labels: { ...serverLabels, paths: '上传文件路径' },
      texts: {
        ...switchTexts,
        paths: ({ uploadPath, pathSize, pathIndex }: ServerForm) => `${uploadPath} ${pathIndex}/${pathSize}`,
      },
      together: { paths: ['uploadPath', 'pathSize', 'pathIndex'], remoteAccount: ['remoteCode'] },
      save: (form, row) =>
        row ? saveServer(form) : sendKnowing({ loss: () => lossBy(form), ask: '仍要保存吗？' }, () => saveServer(form)),
    },
    after: list.search,
  })

  const headers = useHeaderFilters({
    list,
    columns,
    sort: (by) =>
      by ? { sortType: by.field, sort: Number(by.order === 'desc') } : { sortType: '', sort: '' as const },
  })

  const exportAll = () =>
    exportList({
      kind: 'address',
      list,
      send: (query, page) => exportServers({ ...query, ...page, totalPage: list.total }),
    })

  return { list, servers, columns: headers, exportAll }
}
