import { customerColumnEndpoints } from './columns'
import { countEndpoints } from './counts'
import { reminderEndpoints } from './reminders'

export const crmApi = [...reminderEndpoints, ...customerColumnEndpoints, ...countEndpoints]
