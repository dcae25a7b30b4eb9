import type { Studio } from '../../kernel/records'
import { appDictTypes, offlineTypeId } from '../../materials/customer-app/records'

// What the operator keeps elsewhere, and this client only chooses from.

export const courseTypes = ['摄影', '经营管理', '营销获客'].map((typeName, place) => ({ id: place + 1, typeName }))
export const lecturers = ['周知南', '林可', '许望舒', '陈拾光'].map((name, place) => ({ id: place + 1, name }))
export const headTeachers = ['何小满', '沈青禾', '罗一禾'].map((name, place) => ({ id: place + 1, name }))
export const cities = ['杭州', '成都', '郑州', '广州'].map((cityName, place) => ({ id: place + 1, cityName }))

/** Under what the courses are filed, and found by the staff. */
export const partsOf = ({ collection }: Studio) =>
  collection('dictEntries').where({ dictType: appDictTypes.articleType, parentId: offlineTypeId })
