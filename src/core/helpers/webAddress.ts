/** An address from outside as a link takes it, if it is one of the web: any other could run as script. */
export function webAddress(address: string | null | undefined) {
  const target = address ? URL.parse(address, location.href) : null
  return target?.protocol.startsWith('http') ? target.href : undefined
}

/** What staff type as a link: "www.example.com" means a site of its own, and not a page of the client. */
export function linkTo(typed: string) {
  const address = typed.trim()
  if (/^(https?:|mailto:|tel:|[/#])/i.test(address)) return address
  return /^[^\s/@]+@[^\s/@]+$/.test(address) ? `mailto:${address}` : `http://${address}`
}
