import { customerColumnEndpoints } from './columns'
import { reminderEndpoints } from './reminders'

export const crmApi = [...reminderEndpoints, ...customerColumnEndpoints]
