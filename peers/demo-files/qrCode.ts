import QRCode from 'qrcode'

export function drawQrCode(text: string): string {
  const { modules } = QRCode.create(text)
  const dark = Array.from(modules.data, (isDark, index) =>
    isDark ? `M${index % modules.size} ${Math.floor(index / modules.size)}h1v1h-1z` : '',
  )
  const side = modules.size + 2
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-1 -1 ${side} ${side}" width="430" height="430" shape-rendering="crispEdges">
  <path fill="#fff" d="M-1 -1h${side}v${side}h-${side}z"/><path d="${dark.join('')}"/>
</svg>`
}
