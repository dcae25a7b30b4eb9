import { limits } from '../../../facts/limits'
import { evaluationStages, evaluationTypes } from '../../../facts/salary'
import type { StaffPost, Stage } from '../../../src/salary/evaluations/settings/settings.api'
import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { flagOf } from '../../kernel/lists'
import { evaluationRights, evaluationReaders } from './rights'

const right = evaluationRights.settings
/** As evaluations number the posts of staff. */
const lastPost = 13
const tooMany = refuse(`当前环节每种标签最多选择${limits.evaluationTags}个`)
const gone = refuse('该标签不存在或已删除')

const { before, shooting, selection, look, pickup } = evaluationStages
const stageNames: Record<number, string> = {
  [before]: '售前评价',
  [shooting]: '拍摄结束后',
  [selection]: '选片结束后',
  [look]: '看版结束后',
  [pickup]: '取件结束后',
}

type StageCall = Pick<Call, 'collection' | 'store'>
const tagsOf = ({ collection, store }: StageCall, stage: number, type: number) =>
  collection('evaluationTags').where({ storeId: store.id, stage, type })
const chosenTags = (call: StageCall, stage: number, type: number) =>
  tagsOf(call, stage, type).filter(({ status }) => status === 1)
const postsOf = ({ collection, store }: StageCall, stage: number): StaffPost[] =>
  collection('tagClerks').where({ storeId: store.id, stage })
const isOn = ({ collection, store }: StageCall, stage: number) =>
  collection('evaluationStages').where({ storeId: store.id, stage })[0]?.status === 1

const stageRow = (call: StageCall, stage: number): Stage => ({
  stage,
  stageName: stageNames[stage]!,
  status: isOn(call, stage) ? 1 : 0,
  storeId: call.store.id,
  list1: tagsOf(call, stage, evaluationTypes.good),
  list2: tagsOf(call, stage, evaluationTypes.medium),
  list3: tagsOf(call, stage, evaluationTypes.bad),
  clerkList: postsOf(call, stage),
})

/** A stage that somebody is asked at, and the sent texts without blanks around them. */
function stageOf({ body }: Call) {
  const stage = Number(body.stage)
  return body.stage !== undefined && stage in stageNames ? stage : undefined
}
const textOf = (sent: unknown) => String(sent ?? '').trim()

function saveTagClerk(call: Call) {
  const { collection, store, body } = call
  const stage = stageOf(call)
  const clerkType = Number(body.clerkType)
  const [tagName1, tagName2, tagName3] = [body.tagName1, body.tagName2, body.tagName3].map(textOf)
  if (!stage || !(clerkType >= 1 && clerkType <= lastPost) || !tagName1 || !tagName2 || !tagName3)
    return refuse('请完善信息')
  if ([tagName1, tagName2, tagName3].some((name) => name.length > 2)) return refuse('岗位指标最多2个字')
  const former = body.id ? own(call, 'tagClerks', body.id) : undefined
  if (body.id && !former) return refuse('该岗位不存在或已删除')
  const isTaken = postsOf(call, stage).some((post) => post.clerkType === clerkType && post.id !== former?.id)
  if (isTaken) return refuse('该岗位已设置评分指标')
  const status = flagOf(body.status)
  const fields = { storeId: store.id, stage, clerkType, tagName1, tagName2, tagName3, status }
  collection('tagClerks').save({ ...fields, ...(former && { id: former.id }) })
  return ok(null, '保存成功')
}

export const settingEndpoints = [
  // the list of evaluations searches for tags, too
  route('post', 'evaluate/stageList', [right, ...evaluationReaders], (call) => {
    const stages = Object.keys(stageNames).map(Number)
    const asked = stageOf(call)
    return ok(stages.filter((stage) => asked === undefined || stage === asked).map((stage) => stageRow(call, stage)))
  }),
  route('post', 'evaluate/addStage', right, (call) => {
    const stage = stageOf(call)
    if (stage === undefined) return refuse('请选择评价环节')
    const status = flagOf(call.body.status)
    const isFull = Object.values(evaluationTypes).some(
      (type) => chosenTags(call, stage, type).length > limits.evaluationTags,
    )
    if (status && isFull) return tooMany
    call.collection('evaluationStages').upsert({ storeId: call.store.id, stage }, { status })
    return ok()
  }),
  route('post', 'evaluate/addTag', right, (call) => {
    const stage = stageOf(call)
    const type = Number(call.body.type)
    const tagName = textOf(call.body.tagName)
    if (stage === undefined || !Object.values<number>(evaluationTypes).includes(type)) return refuse('请选择评价环节')
    if (!tagName || tagName.length > 6) return refuse('标签为1到6个字')
    if (tagsOf(call, stage, type).some((tag) => tag.tagName === tagName)) return refuse('该标签已存在')
    call.collection('evaluationTags').insert({ storeId: call.store.id, stage, type, tagName, status: 0 })
    return ok(null, '添加成功')
  }),
  route('post', 'evaluate/updateTag', right, (call) => {
    const tag = own(call, 'evaluationTags', call.body.id)
    if (!tag) return gone
    const status = flagOf(call.body.status)
    const others = chosenTags(call, tag.stage, tag.type).filter(({ id }) => id !== tag.id)
    if (status && isOn(call, tag.stage) && others.length >= limits.evaluationTags) return tooMany
    call.collection('evaluationTags').patch(tag.id, { status })
    return ok(null, status ? '已选中' : '已取消选中')
  }),
  route('post', 'evaluate/delTag', right, (call) => {
    const tag = own(call, 'evaluationTags', call.body.id)
    if (!tag) return gone
    if (tag.status === 1) return refuse('当前评价类型处于选中状态，不可被删除')
    call.collection('evaluationTags').remove(tag.id)
    return ok()
  }),
  route('post', 'evaluate/tagClerkList', right, (call) => {
    const stage = stageOf(call)
    return ok(stage === undefined ? [] : postsOf(call, stage))
  }),
  route('post', 'evaluate/addTagClerk', right, saveTagClerk),
  route('post', 'evaluate/updateTagClerk', right, (call) => {
    const post = own(call, 'tagClerks', call.body.id)
    if (!post) return refuse('该岗位不存在或已删除')
    const { tagName1, tagName2, tagName3 } = { ...post, ...(call.body as Partial<typeof post>) }
    call.collection('tagClerks').patch(post.id, { status: flagOf(call.body.status), tagName1, tagName2, tagName3 })
    return ok()
  }),
]
