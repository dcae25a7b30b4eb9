import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { route } from '../../kernel/endpoint'

const script = readFileSync(join(import.meta.dirname, 'service.js'), 'utf8')

export const mapEndpoints = [
  route('get', 'demo/maps', 'open', () => new Response(script, { headers: { 'Content-Type': 'text/javascript' } })),
]
