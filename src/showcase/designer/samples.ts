import type { Entry } from '../pageContents'

const lines: [name: string, from: string, to: string][] = [
  ['清新自然', '#a8c8a0', '#5f8a66'],
  ['复古胶片', '#d8b78c', '#8a5f45'],
  ['温馨居家', '#ecd3c0', '#b98d76'],
  ['时尚大片', '#9aa7b8', '#3f4a5c'],
  ['国风雅韵', '#d99a8b', '#8c3f3a'],
  ['梦幻童话', '#c9b8e0', '#7a66a0'],
  ['海边旅拍', '#a5cfe0', '#4a86a5'],
  ['亲子时光', '#f0cf90', '#c08a3c'],
]

const sceneOf = (from: string, to: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400" preserveAspectRatio="xMidYMid slice"><linearGradient id="a" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path fill="url(#a)" d="M0 0h400v400H0z"/><circle cx="285" cy="120" r="34" fill="#fff" opacity=".5"/><path fill="#fff" opacity=".18" d="M0 400V290l110-90 90 70 80-60 120 100v90z"/></svg>`,
  )}`

/** What an empty page shows, so that one sees how it will look. */
export const sampleEntries: Entry[] = lines.map(([name, from, to], place) => ({
  id: -1 - place,
  name,
  cover: sceneOf(from, to),
  isHidden: false,
  isNameShown: true,
}))
