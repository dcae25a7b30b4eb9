import type { Area } from '../../common/area'
import { caseLibrary } from '../pages'

/** The screen that keeps all cases; their records and calls are those of the showcases. */
export const caseLibraryScreen: Area = {
  name: 'showcaseCaseLibrary',
  menu: [{ directory: '网店', name: '案例库', url: caseLibrary, roles: ['门市'] }],
}
