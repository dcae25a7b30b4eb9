import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { launcher } from './build.mjs'
import { run } from './run.mjs'

/** Installs the packages unless `node_modules` holds what `package-lock.json` asks for. */
export function installPackages() {
  if (hasPackages()) return
  console.log('Installing packages …')
  const { status } = spawnSync('npm', ['ci', '--include=dev', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status === 0) return
  console.error('The packages could not be installed; npm says why above.')
  process.exit(1)
}

function hasPackages() {
  const installed = packagesIn('node_modules/.package-lock.json')
  return Object.entries(packagesIn('package-lock.json')).every(([path, { version, optional }]) => {
    if (path === '') return true // the project itself
    return installed[path] ? installed[path].version === version : optional
  })
}

function packagesIn(lockFile) {
  try {
    return JSON.parse(readFileSync(lockFile, 'utf8')).packages
  } catch {
    return {} // nothing is installed yet, or not to the end
  }
}

/**
 * Sees to a browser and Chinese fonts: installs what is missing where it may, else says what to install. Returns why
 * there is no browser, or nothing when there is one.
 */
export async function installBrowser(named) {
  const { findBrowser } = await launcher()
  const findProblem = () =>
    findBrowser(named).then(
      () => undefined,
      (error) => error.message,
    )
  if (process.platform === 'linux') {
    const missing = []
    if (!named && (await findProblem())) missing.push('chromium')
    const fonts = await run('fc-list', [':lang=zh'])
    if (!fonts.ok || !fonts.output) missing.push('fonts-noto-cjk')
    if (missing.length) await installDebianPackages(missing)
  }
  return findProblem()
}

async function installDebianPackages(names) {
  if (process.getuid() !== 0 || !(await run('apt-get', ['--version'])).ok) {
    return console.error(`Missing here: ${names.join(', ')}. On Debian: sudo apt-get install ${names.join(' ')}`)
  }
  console.log(`Installing ${names.join(' and ')} …`)
  const quiet = { DEBIAN_FRONTEND: 'noninteractive' }
  await run('apt-get', ['update'], quiet)
  const { ok, output } = await run('apt-get', ['install', '--yes', '--no-install-recommends', ...names], quiet)
  if (!ok) console.error(output)
}
