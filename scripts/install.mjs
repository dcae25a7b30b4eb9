import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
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

/** Installs a browser and Chinese fonts where it may, else says what to install. Returns whether there is a browser. */
export async function installBrowser(named) {
  let missing = await findMissing(named)
  if (missing.length && process.getuid?.() === 0 && (await run('apt-get', ['--version'])).ok) {
    console.log(`Installing ${missing.join(' and ')} …`)
    const quiet = { DEBIAN_FRONTEND: 'noninteractive' }
    await run('apt-get', ['update'], quiet)
    const { ok, output } = await run('apt-get', ['install', '--yes', '--no-install-recommends', ...missing], quiet)
    if (!ok) console.error(output)
    missing = await findMissing(named)
  }
  if (missing.length) {
    const names = missing.join(' ')
    console.error(`Please install what is missing here: ${names} (Debian, Ubuntu: sudo apt-get install ${names}).`)
  }
  return !missing.includes('chromium')
}

/** The Debian packages that would bring what is missing. */
async function findMissing(named) {
  const { tsImport } = await import('tsx/esm/api')
  const { findBrowser } = await tsImport('../host/browser.ts', import.meta.url)
  const missing = []
  await findBrowser(named).catch(() => missing.push('chromium'))
  if (process.platform === 'linux' && !(await run('fc-list', [':lang=zh'])).output) missing.push('fonts-noto-cjk')
  return missing
}
