export function setCookie(name: string, value: string, days?: number) {
  const life = days === undefined ? '' : `; max-age=${days * 86_400}`
  document.cookie = `${name}=${encodeURIComponent(value)}; path=/; samesite=lax${life}`
}

export function removeCookie(name: string) {
  document.cookie = `${name}=; path=/; max-age=0`
}
