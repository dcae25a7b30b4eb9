import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { demoAccounts, demoPassword } from './common/organisation/records'
import { remindOfFollowUps } from './customers/remind'
import { addHistory } from './figures/history'
import { addLostLeads } from './figures/lostLeads'
import { addStoreOrders } from './operator/reports/seedStoreOrders'
import { addStoreStaff } from './operator/reports/seedStoreStaff'
import { computeLastMonth } from './salary/plans/salaries'
import { startPeers } from './server'
import { addOnce } from './studio'
import { knownAnswers } from './told'

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '0' },
    'image-port': { type: 'string', default: '0' },
    folder: { type: 'string' },
    settings: { type: 'string', default: 'settings.json' },
    plain: { type: 'boolean' },
  },
})

const { signingText } = JSON.parse(readFileSync(values.settings, 'utf8')) as { signingText: string }
const peers = await startPeers({
  port: Number(values.port),
  imagePort: Number(values['image-port']),
  folder: values.folder,
  signingText,
  ...(values.plain && { known: knownAnswers, keepsKeys: false }),
  tell: (line) => console.log(line),
})
peers.records.writeMany(() => {
  addOnce(peers.records, 'figures/lostLeads', addLostLeads)
  addOnce(peers.records, 'figures/history', addHistory)
  addOnce(peers.records, 'operator/storeStaff', addStoreStaff)
  addOnce(peers.records, 'operator/storeOrders', addStoreOrders)
  addOnce(peers.records, 'salary/history', computeLastMonth)
})
const accounts = demoAccounts.map(({ role, account }) => `${account} (${role})`).join(', ')
console.log(`Demo accounts: ${accounts}; password ${demoPassword}`)
console.log(`peers ready at ${peers.address}, their releases signed by ${peers.releaseKey}`)
setInterval(() => remindOfFollowUps(peers.records), 60_000)
// whoever started this process may have gone without a word
process.on('disconnect', () => process.exit())
for (const signal of ['SIGINT', 'SIGTERM'] as const)
  process.on(signal, () => void peers.stop().then(() => process.exit()))
