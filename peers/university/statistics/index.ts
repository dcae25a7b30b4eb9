import type { Area } from '../../common/area'

/** How far people, stores and courses have come. */
export const studyStatistics: Area = {
  name: 'studyStatistics',
}
