import { createPrivateKey, createPublicKey, generateKeyPairSync } from 'node:crypto'
import type { Studio } from '../kernel/records'

/** With which the demo studio signs its releases; every studio makes its own. */
interface ReleaseKey {
  id: number
  /** In PEM form. */
  privateKey: string
}

declare module '../kernel/records' {
  interface RecordKinds {
    releaseKeys: ReleaseKey
  }
}

export function seedReleaseKey({ collection }: Studio) {
  const { privateKey } = generateKeyPairSync('ed25519')
  collection('releaseKeys').insert({ privateKey: String(privateKey.export({ format: 'pem', type: 'pkcs8' })) })
}

export const signingKey = ({ collection }: Studio) => createPrivateKey(collection('releaseKeys').all()[0]!.privateKey)

/** What a client needs to check the releases, as its settings name it. */
export const publicReleaseKey = (studio: Studio) =>
  createPublicKey(signingKey(studio)).export({ format: 'der', type: 'spki' }).toString('base64')
