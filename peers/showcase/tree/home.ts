import { outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { mergeForm, saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { counterDesigner, siteDesigner } from '../pages'
import { blankHome, siteSwitches, type ShowcaseHome } from './records'

function homeOf({ collection }: Studio, storeId: number): Omit<ShowcaseHome, 'id'> {
  const [stored] = collection('showcaseHomes').where({ storeId })
  return stored ?? { ...blankHome, ...siteSwitches, storeId }
}
function patchHome(studio: Studio, storeId: number, fields: Partial<ShowcaseHome>) {
  const { storeId: _, ...home } = homeOf(studio, storeId)
  studio.collection('showcaseHomes').upsert({ storeId }, { ...home, ...fields })
}

export const homeEndpoints = [
  route('get', 'orderHome/getModuleSetting', 'everybody', (call) =>
    ok(saveForm(homeOf(call, call.store.id), blankHome)),
  ),
  /** Saves the settings that it names. */
  route('post', 'orderHome/saveModuleSetting', counterDesigner, (call) => {
    patchHome(call, call.store.id, mergeForm(call.body, Object.keys(blankHome) as (keyof typeof blankHome)[]))
    return ok()
  }),
  route('post', 'mini/official/website/setting/getSettingByStoreId', siteDesigner, (call) => {
    const store = reach(call, call.body.storeId)
    return store ? ok(saveForm(homeOf(call, store.id), siteSwitches)) : outOfReach()
  }),
  route('post', 'mini/official/website/setting/updateSettingByStoreId', siteDesigner, (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const fields = mergeForm(call.body, Object.keys(siteSwitches) as (keyof typeof siteSwitches)[])
    if (!Object.keys(fields).length) return refuse('没有要修改的设置')
    patchHome(call, store.id, fields)
    return ok(null, '设置成功')
  }),
]
