import { build } from '../scripts/build.mjs'

/** Journeys go through the built page. */
export default async function setup() {
  const { ok, output } = await build()
  if (!ok) throw new Error(output)
}
