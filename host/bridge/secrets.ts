import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/** A place where the system keeps secrets for its signed-in user. */
export interface SecretStore {
  save(key: string, secret: string): Promise<void>
  read(key: string): Promise<string | null>
  delete(key: string): Promise<void>
}

const service = 'sorvane-studio'

/** The protected store of this computer; undefined when it has none. `folder` serves where the system only encrypts. */
export async function findSecretStore(folder: string): Promise<SecretStore | undefined> {
  if (process.platform === 'win32') return dataProtection(folder)
  if (process.platform === 'darwin') return keychain
  // Without a keyring the tool says so; a key that is not there it passes over in silence.
  const probe = await run('secret-tool', ['lookup', 'service', service, 'key', ''])
  return probe.errors === '' ? keyring : undefined
}

/** Linux: the keyring of the desktop. */
const keyring: SecretStore = {
  async save(key, secret) {
    const label = ['--label=Sorvane影楼']
    succeeded(await run('secret-tool', ['store', ...label, 'service', service, 'key', `=${key}`], secret))
  },
  async read(key) {
    const { code, output, errors } = await run('secret-tool', ['lookup', 'service', service, 'key', `=${key}`])
    if (errors) throw new Error(errors)
    return code === 0 ? output : null
  },
  async delete(key) {
    const { errors } = await run('secret-tool', ['clear', 'service', service, 'key', `=${key}`])
    if (errors) throw new Error(errors)
  },
}

// Letters that no tool reads as anything else. The dot keeps an empty text from vanishing and is passed over in reading.
const plain = (text: string) => `${Buffer.from(text).toString('base64url')}.`
const fromPlain = (text: string) => Buffer.from(text, 'base64url').toString()

/** macOS: the keychain. Commands come by its standard input, as others can read a program's arguments. */
const keychain: SecretStore = {
  async save(key, secret) {
    const command = `add-generic-password -U -s ${service} -a ${plain(key)} -w ${plain(secret)}\n`
    succeeded(await run('security', ['-i'], command))
  },
  async read(key) {
    const { code, output } = await run('security', ['find-generic-password', '-s', service, '-a', plain(key), '-w'])
    return code === 0 ? fromPlain(output) : null
  },
  async delete(key) {
    await run('security', ['delete-generic-password', '-s', service, '-a', plain(key)])
  },
}

/** Windows: files encrypted for the signed-in user. */
function dataProtection(folder: string): SecretStore {
  const fileOf = (key: string) => join(folder, `${createHash('sha256').update(key).digest('hex')}.txt`)
  const convert = async (script: string, input: string) => {
    const args = ['-NoProfile', '-NonInteractive', '-Command', `$text = [Console]::In.ReadToEnd(); ${script}`]
    return succeeded(await run('powershell.exe', args, input))
  }
  return {
    async save(key, secret) {
      const script = 'ConvertTo-SecureString $text -AsPlainText -Force | ConvertFrom-SecureString'
      const encrypted = await convert(script, plain(secret))
      await mkdir(folder, { recursive: true })
      await writeFile(fileOf(key), encrypted)
    },
    async read(key) {
      const encrypted = await readFile(fileOf(key), 'utf8').catch((error: NodeJS.ErrnoException) => {
        if (error.code === 'ENOENT') return null
        throw error
      })
      if (encrypted === null) return null
      const script = "(New-Object Net.NetworkCredential '', (ConvertTo-SecureString $text.Trim())).Password"
      return fromPlain(await convert(script, encrypted))
    },
    delete: (key) => rm(fileOf(key), { force: true }),
  }
}

interface Outcome {
  code: number | null
  output: string
  errors: string
}

function succeeded({ code, output, errors }: Outcome) {
  if (code !== 0) throw new Error(errors || `exit code ${code}`)
  return output
}

const run = (command: string, args: string[], input = '') =>
  new Promise<Outcome>((resolve) => {
    const child = spawn(command, args)
    const outcome = { output: '', errors: '' }
    child.stdout.setEncoding('utf8').on('data', (text) => (outcome.output += text))
    child.stderr.setEncoding('utf8').on('data', (text) => (outcome.errors += text))
    child.stdin.on('error', () => {}) // ended without reading: its exit code tells
    child.on('error', ({ message }) => resolve({ code: null, output: '', errors: message }))
    child.on('close', (code) => resolve({ code, ...outcome }))
    child.stdin.end(input)
  })
