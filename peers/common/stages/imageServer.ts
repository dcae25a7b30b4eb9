import type { Studio } from '../../kernel/records'
import { blankImageServer, newestProgram, type ImageServer } from './records'

/** The image server of a store, upgraded if the time for that has come. */
export function imageServerOf({ collection }: Studio, id: number): Readonly<ImageServer> {
  const servers = collection('imageServers')
  // one that was stored before there was a register has no setup
  const server = { ...blankImageServer, ...(servers.find(id) ?? servers.insert({ ...blankImageServer, id })) }
  if (!server.upgradedAt || server.upgradedAt > Date.now()) return server
  const setup = { ...server.setup, imgServerVersion: newestProgram }
  return servers.patch(id, { setup, needUpgrade: 0, isForce: 0, planUpgradeTime: '', upgradedAt: 0 })!
}
