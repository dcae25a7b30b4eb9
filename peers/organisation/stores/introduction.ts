import { outOfReach, reach } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { blankIntroduction } from './records'

const mostPictures = 10
const introductionEditors = 'storeIntroduction_edit'

const saveIntroduction = (isNew: boolean) => (call: Call) => {
  const introductions = call.collection('introductions')
  const storeId = call.store.id
  const [stored] = introductions.where({ storeId })
  if (isNew && stored) return refuse('门店已有简介，请刷新后编辑')
  if (!isNew && !stored) return refuse('门店还没有简介')
  const form = saveForm(call.body, blankIntroduction)
  if (form.storeIntroductionUrls.length > mostPictures) return refuse(`拍摄环境最多 ${mostPictures} 张图片`)
  introductions.upsert({ storeId }, form)
  return ok()
}

export const introductionEndpoints = [
  route('get', 'sorvane/introduction/findStoreIntroduction/:storeId', '/storeIntroduction', (call) => {
    const store = reach(call, call.params.storeId)
    return store ? ok(call.collection('introductions').where({ storeId: store.id })[0]) : outOfReach()
  }),
  route('post', 'sorvane/introduction/save', introductionEditors, saveIntroduction(true)),
  route('post', 'sorvane/introduction/update', introductionEditors, saveIntroduction(false)),
]
