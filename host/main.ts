import { once } from 'node:events'
import { resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { startHost } from './host'
import { openLivePage } from './server/livePage'
import { StartError } from './startError'

const usage = `Usage: node --import tsx host/main.ts [options]

  --settings PATH   settings of this installation (default: settings.json)
  --port N          port of the page on this computer, instead of the one in the settings
  --peers URL       answers for every service that the settings name no address for
  --await-peers     they are still starting; the parent process sends the key of their releases when they answer
  --dev             the page straight from its sources
  --profile DIR     folder for everything that the windows keep
  --headless        without a screen
  --test            with a debugging port, by which journeys drive the windows
  --no-window       only serve the page, for an ordinary browser`

function readOptions() {
  const { values } = parseArgs({
    options: {
      settings: { type: 'string' },
      port: { type: 'string' },
      peers: { type: 'string' },
      'await-peers': { type: 'boolean' },
      dev: { type: 'boolean' },
      profile: { type: 'string' },
      headless: { type: 'boolean' },
      test: { type: 'boolean' },
      'no-window': { type: 'boolean' },
      help: { type: 'boolean' },
    },
  })
  const port = values.port === undefined ? undefined : Number(values.port)
  if (Number.isNaN(port)) throw new StartError('--port takes a number', 1)
  return { ...values, port, profile: values.profile && resolve(values.profile), window: !values['no-window'] }
}

async function main() {
  const options = readOptions()
  if (options.help) return console.log(usage)

  const untilPeersAnswer = options['await-peers'] ? once(process, 'message').then(([key]) => String(key)) : undefined
  const livePage = options.dev ? await openLivePage() : undefined
  const host = await startHost({ ...options, untilPeersAnswer, livePage })
  console.log(`Sorvane影楼 is at ${host.address}`)
  if (host.problem) console.error(host.problem)
  if (options.test) console.log(`Debugging address: ${await host.debuggingAddress()}`)
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => void host.stop())
  // whoever started this process may have gone without a word
  process.once('disconnect', () => void host.stop())
  await host.ended
  process.exit() // the channel to a parent process would keep this one alive
}

main().catch((error: Error & { code?: string }) => {
  const isExpected = error instanceof StartError || error.code?.startsWith('ERR_PARSE_ARGS')
  console.error(isExpected ? error.message : error)
  process.exit(error instanceof StartError ? error.exitCode : 1)
})
