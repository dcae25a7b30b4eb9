import type { Area } from '../../common/area'

/** The boards and the analysis of decisions. */
export const boards: Area = {
  name: 'boards',
}
