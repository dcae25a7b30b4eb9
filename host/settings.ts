import { readFile } from 'node:fs/promises'
import { StartError, exitCodes } from './startError'
import { readPublicKey } from './updates/signature'

/** The fixed paths under which the page reaches the servers. */
export const serviceNames = [
  'storeApi',
  'erpApi',
  'crmApi',
  'groupOrderSystem',
  'kestrow_open_platform',
  'uploadFile',
  'market_c_new',
  'api-sorvane-studio',
] as const

export type ServiceName = (typeof serviceNames)[number]

export interface HostSettings {
  port: number
  /** The browser to run in; without it the first one found on the computer. */
  browser?: string
  /** By which updates from a real store service are checked; without it there are none. */
  releaseKey?: string
}

export interface InstallationSettings {
  host: HostSettings
  /** Scheme and host of the real services; the fixed path of each follows by itself. */
  services: Partial<Record<ServiceName, string>>
  /** Everything else in the file is for the page. */
  page: Record<string, unknown>
}

type Fields = Record<string, unknown>

// Local storage belongs to address and port, so the port has to stay. Above 32768 systems give ports away themselves.
const defaultHost: HostSettings = { port: 27000 }

export async function readSettings(file: string): Promise<InstallationSettings> {
  const fail = (reason: string) => new StartError(`${file}: ${reason}`, exitCodes.brokenSettings)

  const text = await readFile(file, 'utf8').catch((error: NodeJS.ErrnoException) => {
    throw fail(error.code === 'ENOENT' ? 'there is no such file' : `can't be read (${error.code})`)
  })
  const settings = parse(text, fail)
  const { services = {}, host = {}, ...page } = settings
  if (!isFields(services)) throw fail('"services" has to be an object')
  if (!isFields(host)) throw fail('"host" has to be an object')

  for (const [name, address] of Object.entries(services)) {
    if (!serviceNames.some((known) => known === name)) throw fail(`"services" knows no "${name}"`)
    if (!isWebAddress(address)) {
      throw fail(`"services.${name}" has to be an address such as "https://example.com"`)
    }
  }
  const { port, browser, releaseKey } = { ...defaultHost, ...host }
  if (!isWhole(port, 1024, 65535)) throw fail('"host.port" has to be a number from 1024 to 65535')
  if (browser !== undefined && typeof browser !== 'string') throw fail('"host.browser" has to be the path of a browser')
  if (releaseKey !== undefined && !isPublicKey(releaseKey)) {
    throw fail('"host.releaseKey" has to be an Ed25519 public key: its DER form in Base64')
  }

  return { host: { port, browser, releaseKey }, services, page }
}

function parse(text: string, fail: (reason: string) => StartError): Fields {
  let settings: unknown
  try {
    settings = JSON.parse(text.replace(/^\uFEFF/, ''))
  } catch (error) {
    const [reason = '', position] = (error as SyntaxError).message.split(/ (?:in|after) JSON at position /)
    const line = position && text.slice(0, Number.parseInt(position, 10)).split('\n').length
    throw fail(`${line ? `line ${line}: ` : ''}${reason.replaceAll('\n', ' ')}`)
  }
  if (!isFields(settings)) throw fail('has to hold an object')
  return settings
}

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isWebAddress = (value: unknown): value is string =>
  typeof value === 'string' && /^https?:\/\//.test(value) && URL.canParse(value)

function isPublicKey(value: unknown): value is string {
  try {
    return typeof value === 'string' && Boolean(readPublicKey(value))
  } catch {
    return false
  }
}

const isWhole = (value: unknown, from: number, to: number): value is number =>
  Number.isInteger(value) && Number(value) >= from && Number(value) <= to
