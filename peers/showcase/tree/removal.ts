import type { Studio } from '../../kernel/records'

/** With all below it and the cases' places there, but no case. */
export function removeModule(studio: Studio, id: number) {
  const modules = studio.collection('showcaseModules')
  for (const child of modules.where({ parentId: id })) removeModule(studio, child.id)
  studio.collection('casePlaces').removeWhere({ moduleId: id })
  modules.remove(id)
}

export function removeCase({ collection }: Studio, id: number) {
  collection('casePlaces').removeWhere({ caseId: id })
  collection('collections').removeWhere({ caseId: id })
  collection('showcaseCases').remove(id)
}
