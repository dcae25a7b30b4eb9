import { isLeader, notAllowed, outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, mergeForm, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { Device } from './records'

export type DeviceReport = Partial<Pick<Device, 'device' | 'sorvaneStudioVersion'>>

/** Notes a sign-in. Browsers have no address, and are told apart by what they call themselves. */
export function noteDevice({ collection }: Studio, storeId: number, clerkName: string, report: DeviceReport) {
  const { device = '', sorvaneStudioVersion = '' } = report
  if (!device && !sorvaneStudioVersion) return
  const [known] = collection('devices').where({ storeId, device, ...(!device && { sorvaneStudioVersion }) })
  const fields = { storeId, device, sorvaneStudioVersion, clerkName, loginTime: momentText() }
  collection('devices').save({ remoteAccount: '', remotePassword: '', ...known, ...fields })
}

const deviceReaders = 'ownStore_devices'

export const deviceEndpoints = [
  route('post', 'sorvane/storedevice/list', deviceReaders, (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const devices = filterRows(call.collection('devices').where({ storeId: store.id }), call.body, {
      sorvaneStudioVersion: true,
    })
      .toSorted((one, other) => other.loginTime.localeCompare(one.loginTime))
      .map((device) => (isLeader(call, call.clerk) ? device : { ...device, remoteAccount: '', remotePassword: '' }))
    const { content, totalElements } = pageOf(devices, call.body)
    return ok({ data: content, count: totalElements })
  }),
  route('post', 'sorvane/storedevice/update', deviceReaders, (call) => {
    if (!isLeader(call, call.clerk)) return notAllowed()
    const device = call.collection('devices').find(call.body.id)
    if (!device || !reach(call, device.storeId)) return refuse('该设备不存在')
    // a save without a code leaves it
    const fields = { remoteAccount: '', ...mergeForm<Device>(call.body, ['remoteAccount', 'remotePassword']) }
    call.collection('devices').patch(device.id, fields)
    return ok(null, '保存成功')
  }),
]
