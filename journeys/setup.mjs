import { readFileSync } from 'node:fs'
import { build, buildJourneyPage, launcher } from '../scripts/build.mjs'

/**
 * Journeys go through built pages: the client's, and those that show what has no screen of its own. Of these, only the
 * ones are built that a journey of this run names.
 */
export default async function setup({ vitest }) {
  const journeys = vitest.state.getPaths().map((file) => readFileSync(file, 'utf8'))
  const names = new Set(journeys.join().match(/(?<=\.cache\/pages\/)\w+/g))
  const builds = await Promise.all([...(process.env.LIVE ? [] : [build()]), ...[...names].map(buildJourneyPage)])
  if (/\.cache\/programs|\/(programs|rig)'/.test(journeys.join())) await launcher()
  for (const { ok, output } of builds) if (!ok) throw new Error(output)
}
