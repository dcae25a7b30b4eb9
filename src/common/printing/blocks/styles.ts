/*
 * One text for the screen, the browser's print and the print service, which gets some parts of a sheet without what
 * stands around them. No theme variables: there are none on the paper. Only words that no line holds are broken, and no
 * number: "×15" must not read "×1". `word-wrap` is the name by which older engines know this, too.
 */
const writing = `
.print-content, .print-two-main, .printe-img-content, .td-img-title, .left_bottom_main {
  color: #000; font-size: 12px; line-height: 1.5; word-wrap: break-word;
  font-family: "Helvetica Neue", Helvetica, "PingFang SC", "Hiragino Sans GB", "Microsoft YaHei", "微软雅黑", Arial, sans-serif }`

/** By the class that marks a block of that kind. */
const blockStyles = {
  'print-title-header': `
.print-title-header { padding-bottom: 4px; font-size: 16px; font-weight: bold; text-align: center }`,
  'print-table-title': `
.print-table-title { min-height: 20px; margin-top: 10px; overflow: hidden; font-size: 14px; font-weight: bold; line-height: 20px }
.print-table-title.is-bill { margin-top: 0; font-size: 12px; font-weight: normal }
.left-table-title { float: left }
.right-table-title { float: right }
.rig_text + .rig_text { margin-left: 20px }`,
  'print-table-content': `
.print-table-item { width: 100%; border: 1px solid #000; border-collapse: collapse; table-layout: fixed; font-size: 12px }
.print-table-item + .print-table-item { margin-top: -1px }
.print-table-item tr { page-break-inside: avoid }
.print-table-item td { padding: 0 2px; border: 1px solid #000; text-align: center }
.print-table-item td > div { text-align: left }
.print-table-item.is-fitting { table-layout: auto }
.print-table-item.is-fitting td { padding: 0 4px }
.print-table-item .just-one-title { box-sizing: border-box; height: 30px }
.print-table-item.is-bill .just-one-title { padding: 0 5px; line-height: 14px; text-align: left }
.print-two-row { display: inline-block; width: 48%; margin-top: 10px; vertical-align: top }
.print-two-row.is-right { margin-left: 4% }
.print-two-main + .print-two-main { page-break-before: always }
.printe-img-content { orphans: 1; widows: 1 }
.td-img-title { padding: 4px 0; font-weight: bold; page-break-after: avoid }
.td-img-content { display: inline-block; width: 19%; margin: 0 1% 6px 0; vertical-align: top; page-break-inside: avoid }
.td-img-content img { display: block; max-width: 100%; height: 100px; object-fit: contain }`,
  'print-text_content': `
.print-text_content { position: relative; margin-top: 4px }
.print-text-title { position: absolute; bottom: 0; left: 0; font-size: 14px; font-weight: bold }
.print-text-detail { box-sizing: border-box; min-height: 30px; margin-left: 70px; padding-top: 10px; border-bottom: 1px solid #000 }
.print-text { white-space: pre-wrap }`,
  print_bottom_footer: `
.print_bottom_footer { position: relative; min-height: 180px; margin-top: 10px }
.print_bottom_title { font-size: 15px; font-weight: 600 }
.left_bottom_main { padding-right: 10px; white-space: pre-wrap }
.print_bottom_footer > .left_bottom_main { box-sizing: border-box; width: 70% }
.right_bottom_qm { position: absolute; right: 0; bottom: 20px; width: 30% }
.qm_row { position: relative; margin-top: 25px; line-height: 15px }
.qm_line { position: absolute; right: 0; bottom: 0; left: 55px; border-bottom: 1px solid #000 }
.qm_line img { position: absolute; top: 0; left: 10px; width: 35px; cursor: zoom-in; transform: rotate(270deg); transform-origin: 0 0 }
.print-seal { position: absolute; right: 100%; bottom: -10px }
.print-seal img { display: block; width: 150px; height: 150px; object-fit: contain; mix-blend-mode: multiply }`,
}

export type BlockKind = keyof typeof blockStyles
const blockKinds = Object.keys(blockStyles) as BlockKind[]

export const kindsOf = (block: Element) => blockKinds.filter((kind) => block.classList.contains(kind))

/** Of all kinds unless some are named. */
export const styleText = (kinds = blockKinds) => writing + kinds.map((kind) => blockStyles[kind]).join('')
export const styleElement = (kinds?: BlockKind[]) => `<style>${styleText(kinds)}</style>`
