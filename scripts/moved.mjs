// Mends imports of what has moved within peers/. Goes when nobody needs it any more.
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'

const files = {
  'marketing/activities/records': 'common/marketing/activities',
  'marketing/signUps/records': 'common/marketing/signUps',
  'marketing/signUps/audit': 'common/marketing/auditSignUp',
  'marketing/rewards/giveRewards': 'common/marketing/giveRewards',
  'organisation/access': 'common/organisation/access',
  'organisation/records': 'common/organisation/records',
  'organisation/rights': 'common/organisation/rights',
  'organisation/defaultRoles': 'common/organisation/defaultRoles',
  'organisation/posts': 'common/organisation/posts',
  'organisation/phones': 'common/organisation/phones',
  'organisation/regions': 'common/organisation/regions',
  'organisation/store-settings/records': 'common/organisation/storeSettings',
  'organisation/menu-entries/declaration': 'common/page',
  'kernel/area': 'common/area',
  'kernel/sharing': 'common/sharing',
  'orders/records': 'common/orders/records',
  'orders/findOrders': 'common/orders/findOrders',
  'orders/orderRow': 'common/orders/orderRow',
  'orders/orderStatus': 'common/orders/orderStatus',
  'orders/todos': 'common/orders/todos',
  'orders/workStates': 'common/orders/workStates',
  'orders/document/schemes': 'common/orders/schemes',
  'payments/records': 'common/payments/records',
  'payments/balances': 'common/payments/balances',
  'payments/returns': 'common/payments/returns',
  'schedule/records': 'common/schedule/records',
  'stages/records': 'common/stages/records',
  'stages/photoFigures': 'common/stages/photoFigures',
  'delivery/records': 'common/delivery/records',
  'delivery/progress': 'common/delivery/progress',
  'selection/settle/records': 'common/selection/records',
  'shell/operation-log/records': 'common/operationLog',
  'customers/customer': 'common/customers/customer',
  'orders/openOrder': 'common/orders/openOrder',
  'orders/columns': 'common/orders/columns',
  'schedule/places': 'common/schedule/places',
  'schedule/book': 'common/schedule/book',
  'shell/sign-in/textCodes': 'common/textCodes',
  'catalogue/service-types/records': 'common/catalogue/serviceTypes',
  'imageServer/demoPictures': 'demoFiles/photos',
  'organisation/enterprise': 'shell/sign-in/enterprise',
}
const names = [
  ['kernel/endpoint', 'common/organisation/access', 'own'],
  ['stages/menu', 'common/callers', 'onStageLists'],
  ['schedule/menu', 'common/callers', 'onBoards arrangers'],
  ['orders/menu', 'common/callers', 'orderEditors onOrderPages'],
  ['payments/menu', 'common/callers', 'paymentsPage cardPages takers'],
  ['delivery/pickupMenu', 'common/callers', 'productMovers'],
  ['finance/other-income/menu', 'common/callers', 'incomePage'],
  ['finance/journal/pages', 'common/callers', 'journalPages'],
  ['orders/lists', 'common/orders/lists', 'listed findShootings pickupRank OrderListQuery'],
  ['orders/document/orderInfo', 'common/orders/records', 'liveRoundsOf'],
  ['orders/document/saveOrder', 'common/orders/findOrders', 'liveOrder'],
  ['stages/remarks', 'common/stages/remarks', 'addRemark StageRemark'],
  ['shell/menu', 'common/callers', 'contentTeam'],
  ['showcase/menu', 'common/callers', 'sampleKeepers'],
  ['imageServer/status', 'common/stages/records', 'blankImageServer'],
  ['printing/exports', 'common/sheets', 'keepSheet sheetOf'],
].map(([from, to, list]) => ({ from, to, list: list.split(' ') }))

const isFile = (path) => statSync(path, { throwIfNoEntry: false })?.isFile()
const specifierOf = (file, target) => {
  const path = relative(dirname(file), join('peers', target)).replaceAll('\\', '/')
  return path.startsWith('.') ? path : `./${path}`
}
const imports = /import (type )?\{([^}]*)\} from '(\.[^']*)'\n/g

for (const top of ['peers', 'test', 'journeys', 'host', 'src']) {
  for (const name of readdirSync(top, { recursive: true })) {
    const file = join(top, name)
    if (!/\.(ts|vue)$/.test(name) || !isFile(file)) continue
    const before = readFileSync(file, 'utf8')
    const pathOf = (specifier) => relative('peers', join(dirname(file), specifier)).replaceAll('\\', '/')
    let source = before.replace(/((?:from|import\(|module) ?)'(\.[^']*)'/g, (whole, start, specifier) => {
      const path = pathOf(specifier)
      const isThere = ['', '.ts', '/index.ts'].some((end) => isFile(join('peers', path + end)))
      return !isThere && files[path] ? `${start}'${specifierOf(file, files[path])}'` : whole
    })
    source = source.replace(imports, (whole, type = '', list, specifier) => {
      const lines = []
      let left = list
        .split(',')
        .map((one) => one.trim())
        .filter(Boolean)
      for (const move of names.filter(({ from }) => from === pathOf(specifier))) {
        const gone = left.filter((one) => move.list.includes(one.replace(/^type /, '').split(' ')[0]))
        if (!gone.length || file.startsWith(join('peers', move.to))) continue
        left = left.filter((one) => !gone.includes(one))
        lines.push(`import ${type}{ ${gone.join(', ')} } from '${specifierOf(file, move.to)}'\n`)
      }
      return (
        (left.length ? (lines.length ? `import ${type}{ ${left.join(', ')} } from '${specifier}'\n` : whole) : '') +
        lines.join('')
      )
    })
    if (source === before) continue
    // one import of each file
    const seen = new Map()
    for (const [, type, list, specifier] of source.matchAll(imports)) {
      const found = list
        .split(',')
        .map((one) => one.trim())
        .filter(Boolean)
      seen.set(specifier, [
        ...(seen.get(specifier) ?? []),
        ...found.map((one) => (type && !one.startsWith('type ') ? `type ${one}` : one)),
      ])
    }
    source = source.replace(imports, (_, type, list, specifier) => {
      const all = [...new Set(seen.get(specifier) ?? [])]
      seen.delete(specifier)
      if (!all.length) return ''
      return all.every((one) => one.startsWith('type '))
        ? `import type { ${all.map((one) => one.slice(5)).join(', ')} } from '${specifier}'\n`
        : `import { ${all.join(', ')} } from '${specifier}'\n`
    })
    writeFileSync(file, source)
  }
}
