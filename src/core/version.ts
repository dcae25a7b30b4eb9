/** The number by which the servers know this release of the client. */
export { version as clientVersion } from '../../package.json'
