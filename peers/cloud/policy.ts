import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'

/** Where the page reaches the storage. */
export const cloudAddress = '/uploadFile/cloudStorage'

/** Known to the storage and to the services that sign for it; a restart makes older policies worthless. */
const secret = randomBytes(32)
const accessId = 'demo-storage'
const validFor = 60 * 60 * 1000
const largestFile = 2 * 1024 ** 3

type Condition = ['starts-with', '$key', string] | ['content-length-range', number, number]
interface Policy {
  expiration: string
  conditions: Condition[]
}

const signatureOf = (policy: string) => createHmac('sha1', secret).update(policy).digest('base64')

/** What a client needs to store files below `dir` for a while. */
export function signPolicy(dir: string) {
  const terms: Policy = {
    expiration: new Date(Date.now() + validFor).toISOString(),
    conditions: [
      ['starts-with', '$key', dir],
      ['content-length-range', 0, largestFile],
    ],
  }
  const policy = Buffer.from(JSON.stringify(terms)).toString('base64')
  return { host: cloudAddress, dir, policy, accessId, signature: signatureOf(policy) }
}

interface Upload {
  key: string
  size: number
  policy: string
  accessId: string
  signature: string
}

/** The storage's reason for refusing an upload, as its error code and message. */
export function refusalOf(upload: Upload): [code: string, message: string] | undefined {
  if (upload.accessId !== accessId) return ['InvalidAccessKeyId', 'The access key id does not exist.']
  const expected = Buffer.from(signatureOf(upload.policy))
  const given = Buffer.from(upload.signature)
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
    return ['SignatureDoesNotMatch', 'The signature does not match the policy.']
  }
  const { expiration, conditions } = JSON.parse(Buffer.from(upload.policy, 'base64').toString()) as Policy
  if (Date.parse(expiration) < Date.now()) return ['AccessDenied', 'Invalid according to Policy: Policy expired.']
  const broken = conditions.find((condition) =>
    condition[0] === 'starts-with'
      ? !upload.key.startsWith(condition[2])
      : upload.size < condition[1] || upload.size > condition[2],
  )
  return broken && ['AccessDenied', `Invalid according to Policy: Policy Condition failed: ${JSON.stringify(broken)}`]
}
