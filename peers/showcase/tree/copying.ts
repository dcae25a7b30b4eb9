import type { Store } from '../../common/organisation/records'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { CaseRecord, ShowcaseName } from './records'
import { removeModule } from './removal'

type OfStore = Readonly<Pick<Store, 'id'>>

/** The labels of the same names in the other store; those that it lacks are made. */
function labelsIn({ collection }: Studio, labelIds: number[], { id: storeId }: OfStore) {
  return labelIds.flatMap((labelId) => {
    const label = collection('caseLabels').find(labelId)
    const group = collection('labelGroups').find(label?.labelClassId)
    if (!label || !group) return []
    const { labelClassName } = group
    const labelClassId = collection('labelGroups').upsert({ storeId, labelClassName }, {}).id
    return collection('caseLabels').upsert({ storeId, labelClassId, labelName: label.labelName }, {}).id
  })
}

/**
 * A case's copy in another store: the one from earlier, or the case that it was copied from itself, if there is one. It
 * stands in the copies of its modules.
 */
export function copyCase(studio: Studio, record: Readonly<CaseRecord>, target: OfStore) {
  const { collection } = studio
  const { id: originId, storeId: _, labelIds, ...facts } = record
  const ofTarget = collection('showcaseCases').where({ storeId: target.id })
  const earlier = ofTarget.find((one) => one.originId === originId) ?? ofTarget.find(({ id }) => id === record.originId)
  const copy = collection('showcaseCases').save({
    ...facts,
    id: earlier?.id,
    storeId: target.id,
    originId,
    labelIds: labelsIn(studio, labelIds, target),
    createTime: earlier?.createTime ?? momentText(),
    viewNum: 0,
    saveNum: 0,
    websiteCollectNum: 0,
  })
  for (const { moduleId, sort } of collection('casePlaces').where({ caseId: originId })) {
    for (const module of collection('showcaseModules').where({ storeId: target.id, originId: moduleId })) {
      collection('casePlaces').upsert({ caseId: copy.id, moduleId: module.id }, { sort })
    }
  }
}

/** Puts a store's showcase, with the cases in it, in the place of another store's. */
export function copyModules(studio: Studio, source: OfStore, target: OfStore, showcase: ShowcaseName) {
  const modules = studio.collection('showcaseModules')
  for (const old of modules.where({ storeId: target.id, showcase, parentId: 0 })) removeModule(studio, old.id)

  function copyBelow(parentId: number, copiedParentId: number) {
    for (const { id, ...module } of modules.where({ storeId: source.id, showcase, parentId })) {
      const copy = modules.insert({ ...module, storeId: target.id, parentId: copiedParentId, originId: id })
      copyBelow(id, copy.id)
    }
  }
  copyBelow(0, 0)

  const shown = modules
    .where({ storeId: source.id, showcase })
    .flatMap(({ id }) => studio.collection('casePlaces').where({ moduleId: id }))
  for (const caseId of new Set(shown.map((place) => place.caseId))) {
    copyCase(studio, studio.collection('showcaseCases').find(caseId)!, target)
  }
}
