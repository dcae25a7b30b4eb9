import type { Area } from '../common/area'
import { auditEndpoints } from './audits'
import { choiceEndpoints } from './choiceEndpoints'
import { customerOrderEndpoints } from './customerOrders'
import { entryEndpoints } from './entry'
import { channelFeeEndpoints, channelFeesPage, seedChannelFees } from './fees'
import { historyEndpoints } from './history'
import { customerFileEndpoints, customerListEndpoints } from './list'
import { customersMenu } from './menu'
import { seedCustomers } from './seed'
import { seedInterests } from './seedInterests'
import { seedSiteLeads, siteLeadEndpoints, siteLeadsPage } from './siteLeads'
import { stepEndpoints } from './steps'
import { tagEndpoints } from './tags'
import { leadTargetEndpoints, leadTargetsPage } from './targets/endpoints'
import { seedLeadTargets } from './targets/seed'

export const customers: Area = {
  name: 'customers',
  seeds: {
    customers: seedCustomers,
    customerInterests: seedInterests,
    siteLeads: seedSiteLeads,
    channelFees: seedChannelFees,
    leadTargets: seedLeadTargets,
  },
  menu: [...customersMenu, siteLeadsPage, leadTargetsPage, channelFeesPage],
  endpoints: {
    openPlatform: customerFileEndpoints,
    groupOrderSystem: siteLeadEndpoints,
    marketing: leadTargetEndpoints,
    crmApi: [
      // what all customer screens read
      ...choiceEndpoints,
      // one customer
      ...entryEndpoints,
      ...stepEndpoints,
      ...auditEndpoints,
      ...historyEndpoints,
      ...tagEndpoints,
      ...customerOrderEndpoints,
      // the list
      ...customerListEndpoints,
      ...channelFeeEndpoints,
    ],
  },
}
