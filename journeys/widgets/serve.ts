import { startWidgets } from './server'

const { address, stop } = await startWidgets({ port: Number(process.argv[2] ?? 0) })
console.log(`widgets at ${address}`)
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => void stop().then(() => process.exit()))
