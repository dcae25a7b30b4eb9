import type { Area } from '../../common/area'

/** Whose work the money was, and how it is shared; piecework. */
export const performance: Area = {
  name: 'performance',
}
