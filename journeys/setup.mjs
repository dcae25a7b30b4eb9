import { build, buildPage } from '../scripts/build.mjs'

/** Journeys go through built pages: the client's, and two that show what has no screen of its own. */
export default async function setup() {
  const pages = ['frame', 'widgets'].map((name) =>
    buildPage(`.cache/pages/${name}`, { config: `journeys/${name}/vite.config.ts`, sources: [`journeys/${name}`] }),
  )
  for (const { ok, output } of await Promise.all([build(), ...pages])) if (!ok) throw new Error(output)
}
