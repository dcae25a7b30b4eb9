import { mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { readSettings } from './settings'

const fileWith = async (text: string) => {
  const file = join(await mkdtemp(join(tmpdir(), 'settings-')), 'settings.json')
  await writeFile(file, text)
  return file
}

it('keeps what is for the host from the page', async () => {
  const text = '{ "signingText": "s", "services": { "erpApi": "https://erp.example" }, "host": { "port": 27001 } }'
  expect(await readSettings(await fileWith(text))).toEqual({
    page: { signingText: 's' },
    services: { erpApi: 'https://erp.example' },
    host: { port: 27001 },
  })
})

it.each([
  ['{\n  "signingText": "s"\n  "host": {}\n}', /line 3: Expected ','/],
  ['{ "signingText": ', /Unexpected end/],
  ['[]', /has to hold an object/],
  ['{ "services": { "erp": "https://erp.example" } }', /"services" knows no "erp"/],
  ['{ "services": { "erpApi": "erp.example" } }', /"services.erpApi" has to be an address/],
  ['{ "host": { "port": "27001" } }', /"host.port" has to be a number/],
  ['{ "host": { "releaseKey": "MCowBQYDK2VwAyEA" } }', /"host.releaseKey" has to be an Ed25519 public key/],
])('says what is wrong with %j', async (text, sentence) => {
  const file = await fileWith(text)
  await expect(readSettings(file)).rejects.toThrow(sentence)
  await expect(readSettings(file)).rejects.toThrow(file)
})
