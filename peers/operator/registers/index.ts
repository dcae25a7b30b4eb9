import type { Area } from '../../common/area'

/** Image servers, problems, feedback, versions and the call log. */
export const registers: Area = {
  name: 'registers',
}
