import { createHash, createPublicKey, verify } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { open, stat } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'

/** Of an Ed25519 signature in Base64. */
const length = 88

/** An Ed25519 key, from its DER form in Base64. Throws for anything else. */
export function readPublicKey(text: string) {
  const key = createPublicKey({ key: Buffer.from(text, 'base64'), format: 'der', type: 'spki' })
  if (key.asymmetricKeyType !== 'ed25519') throw new Error(`not an Ed25519 key: ${key.asymmetricKeyType}`)
  return key
}

/**
 * Whether the holder of the key made this archive, and as this version. The signature is the zip's comment, and so its
 * end; it signs the SHA-256 digest of the version, a line break and everything in the file before the signature.
 */
export async function isSigned(archive: string, version: string, publicKey: string) {
  const { size } = await stat(archive)
  if (size <= length) return false
  const digest = createHash('sha256').update(`${version}\n`)
  await pipeline(createReadStream(archive, { end: size - length - 1 }), digest)
  const file = await open(archive)
  const { buffer } = await file.read(Buffer.alloc(length), 0, length, size - length).finally(() => file.close())
  return verify(null, digest.digest(), readPublicKey(publicKey), Buffer.from(buffer.toString(), 'base64'))
}
