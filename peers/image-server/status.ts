import { stageListPages } from '../common/callers'
import { settingsOf } from '../common/organisation/storeSettings'
import { imageServerOf } from '../common/stages/imageServer'
import { momentOf } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'

const upgradeTakes = 8000

/** The server offers its new program wherever photos come from or go to it. */
const upgraders = ['/derivedRecord', ...stageListPages]

const serverOf = (call: Call<unknown>) => imageServerOf(call, call.store.id)

function planUpgrade(call: Call<unknown>, startsAt: number, planUpgradeTime: string, msg?: string) {
  const { id, needUpgrade, upgradeStatus } = serverOf(call)
  if (!needUpgrade) return refuse('服务器已是最新版本')
  if (needUpgrade !== 1 || upgradeStatus !== 1) return refuse('请联系客服升级服务器')
  call.collection('imageServers').patch(id, { planUpgradeTime, upgradedAt: startsAt + upgradeTakes })
  return ok(null, msg)
}

export const statusEndpoints = [
  route('get', 'img/getDiskSpace', 'everybody', (call) => {
    const { totalSpace, usedSpace } = serverOf(call)
    return ok({ freeSpace: `${(totalSpace - usedSpace).toFixed(1)}GB` })
  }),
  route('get', 'img/checkServer', 'everybody', (call) => {
    const { id, planUpgradeTime, upgradedAt: _, setup: _setup, ...figures } = serverOf(call)
    return ok({
      ...figures,
      freeSpace: figures.totalSpace - figures.usedSpace,
      ip: call.services.imageServer.split(':')[0],
      storeId: id,
      serverId: id,
      exportFolder: settingsOf(call, id).exportFolder,
      ...(planUpgradeTime && { serverUpgradePlan: { id, planUpgradeTime } }),
    })
  }),
  route('post', 'img/upgradeServer', upgraders, (call) => planUpgrade(call, Date.now(), '')),
]

/** The order service keeps the plans. */
export const upgradeEndpoints = [
  route('post', 'imgServer/delayUpgrade', upgraders, (call) => {
    const time = momentOf(call.body.planUpgradeTime)
    if (time.slice(0, 16) < momentText().slice(0, 16)) return refuse('升级时间已过，请重新选择')
    return planUpgrade(call, new Date(time.replace(' ', 'T')).getTime(), time, '定时升级设置成功')
  }),
  route('post', 'imgServer/checkUpgradeStatus', 'everybody', (call) => ok({ needUpgrade: serverOf(call).needUpgrade })),
]
