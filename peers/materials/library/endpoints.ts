import { contentAudits } from '../../../facts/content'
import { appPushPage } from '../../common/callers'
import { isOperator, notAllowed } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { labelRow } from '../labels/catalogue'
import { materialPages } from '../pages'
import { bears, isFound, mayAudit } from './access'
import { blankMaterial, materialTypes, type Material } from './records'

const gone = refuse('该素材不存在或已删除')

function materialRow({ collection }: Call, material: Readonly<Material>) {
  const labels = material.labelIds.flatMap((id) => collection('labels').find(id) ?? [])
  const storeName = collection('stores').find(material.storeId)?.name ?? ''
  return { ...material, storeName, tSorvaneLabelVOs: labels.map(labelRow) }
}

/** The newest first, but the store's own before the many of the others, which would bury them. */
function foundBy(call: Call) {
  const found = call
    .collection('materials')
    .all()
    .filter((material) => isFound(call, material))
    .toReversed()
  const isOwn = ({ storeId }: Readonly<Material>) => storeId === call.store.id
  return [...found.filter(isOwn), ...found.filter((material) => !isOwn(material))]
}

/** A page of those that fit the search. */
function search(call: Call, materials: Readonly<Material>[]) {
  const hasLabel = call.body.labelId ? bears(call, call.body.labelId) : () => true
  const found = filterRows(materials, call.body, { materialType: true, content: true, auditStatus: true })
  const page = pageOf(found.filter(hasLabel), call.body)
  return ok({ ...page, content: page.content.map((material) => materialRow(call, material)) })
}

const offered = ({ collection }: Call) => collection('materials').where({ isSync: 1 }).toReversed()

/** The page drops empty fields, and sends the small cover only with a new one. */
function formOf({ body }: Call, stored?: Readonly<Material>) {
  const form = saveForm(body, blankMaterial)
  const keepsCover = stored?.coverUrl === form.coverUrl
  return {
    ...form,
    content: form.content.trim(),
    labelIds: form.labelIds.map(Number),
    thumbnailUrl: form.thumbnailUrl || (keepsCover ? stored.thumbnailUrl : ''),
  }
}

const passedAlready = refuse('该素材已审核通过，请刷新后查看')

function save(call: Call) {
  const { collection, store, body } = call
  const materials = collection('materials')
  const stored = body.id ? materials.find(body.id) : undefined
  if (body.id && !stored) return gone
  const form = formOf(call, stored)
  if (!form.content) return refuse('请输入内容')
  if (!Object.values(materialTypes).some((type) => type === form.materialType)) return refuse('素材类型不正确')

  if (Number(body.auditStatus) === contentAudits.passed) {
    if (!mayAudit(call)) return notAllowed()
    if (stored?.isSync !== 1) return gone
    if (stored.auditStatus === contentAudits.passed) return passedAlready
    materials.patch(stored.id, { ...form, materialType: stored.materialType, auditStatus: contentAudits.passed })
    return ok()
  }
  // what the operator writes is for all stores, and needs nobody's approval
  const isForAll = isOperator(call)
  const auditStatus = isForAll ? contentAudits.passed : contentAudits.waiting
  if (stored) {
    if (stored.storeId !== store.id) return refuse('该素材由其他门店提供，不能修改')
    materials.patch(stored.id, { ...form, materialType: stored.materialType, auditStatus })
    return ok()
  }
  const now = momentText()
  const counts = { shareNum: 0, collectNum: 0 }
  const isSync = isForAll || Number(body.isSync) === 1 ? 1 : 0
  materials.insert({ ...form, ...counts, storeId: store.id, isSync, auditStatus, issuedTime: now, createTime: now })
  return ok()
}

/** The articles or image-texts to which a push may lead. */
const pushed = (call: Call, materialType: number, content: unknown) =>
  filterRows(foundBy(call), { materialType, content }, { materialType: true, content: true })

export const materialEndpoints = [
  route('post', 'studio/material/list', materialPages, (call) => search(call, foundBy(call))),
  route('get', 'studio/material/detail/:id', materialPages, (call) => {
    const material = call.collection('materials').find(call.params.id)
    const isShown = material && (isFound(call, material) || (material.isSync === 1 && mayAudit(call)))
    return isShown ? ok(materialRow(call, material)) : gone
  }),
  route('post', 'studio/material/save', materialPages, save),
  route('delete', 'studio/material/delete/:id', materialPages, (call) => {
    const material = call.collection('materials').find(call.params.id)
    if (!material || !isFound(call, material)) return gone
    if (material.storeId !== call.store.id) return refuse('该素材由其他门店提供，不能删除')
    call.collection('materials').remove(material.id)
    return ok()
  }),
  route('post', 'studio/material/findAuditList', materialPages, (call) =>
    mayAudit(call) ? search(call, offered(call)) : notAllowed(),
  ),
  route('post', 'studio/material/updateAuditStatus', materialPages, (call) => {
    if (!mayAudit(call)) return notAllowed()
    const material = offered(call).find(({ id }) => id === Number(call.body.id))
    const auditStatus = Number(call.body.auditStatus)
    if (!material) return gone
    if (!Object.values<number>(contentAudits).includes(auditStatus)) return refuse('审核状态不正确')
    if (material.auditStatus === contentAudits.passed) return passedAlready
    call.collection('materials').patch(material.id, { auditStatus })
    return ok()
  }),

  route('post', 'studio/article/list', appPushPage, (call) => {
    const articles = pushed(call, materialTypes.article, call.body.articleTitle)
    return ok(
      pageOf(
        articles.map(({ id, content }) => ({ id, title: content })),
        call.body,
      ),
    )
  }),
  route('post', 'studio/news/findList', appPushPage, (call) => {
    const texts = pushed(call, materialTypes.imageText, call.body.content)
    return ok(
      pageOf(
        texts.map(({ id, content }) => ({ id, content })),
        call.body,
      ),
    )
  }),
]
