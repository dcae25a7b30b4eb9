import type { Area } from '../../common/area'

/** Mini-programs of the stores and their audits. */
export const miniPrograms: Area = {
  name: 'miniPrograms',
}
