import type { Area } from '../../common/area'

/** What customers say of staff. */
export const evaluations: Area = {
  name: 'evaluations',
}
