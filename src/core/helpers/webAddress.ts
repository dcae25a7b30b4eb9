/** An address from outside as a link takes it, if it is one of the web: any other could run as script. */
export function webAddress(address: string | null | undefined) {
  const target = address ? URL.parse(address, location.href) : null
  return target?.protocol.startsWith('http') ? target.href : undefined
}
