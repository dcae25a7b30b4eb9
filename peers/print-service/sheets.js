/* global facts */
/** Draws the jobs as they would come out of the printer, and lets the printers break down. All lengths are millimetres. */
const perPixel = 25.4 / 96
const length = (text) => (Number.parseFloat(text) || 0) * (String(text).endsWith('mm') ? 1 : perPixel)
/** A width or height; "RightMargin:5mm" and "BottomMargin:5mm" run up to that distance from the edge. */
const extent = (text, from, edge) => (/Margin:/.test(text) ? edge - from - length(text.split(':')[1]) : length(text))

function element(tag, properties = {}, ...children) {
  const made = Object.assign(document.createElement(tag), properties)
  made.append(...children)
  return made
}

/** The paper of a job, and its items with their styles. A place more than a page down lies on a later page. */
function readJob(calls) {
  const job = { width: 210, height: 297, items: [], modes: {} }
  let page = 0
  for (const [name, ...args] of calls) {
    if (name === 'PRINT_INITA') job.name = args[4]
    else if (name === 'SET_PRINT_PAGESIZE' && args[1]) [job.width, job.height] = [length(args[1]), length(args[2])]
    else if (name === 'SET_PRINT_MODE') job.modes[args[0]] = args[1]
    else if (name === 'NEWPAGE') page++
    else if (name === 'SET_PRINT_STYLEA') job.items.at(-1).style[args[1]] = args[2]
    else if (name.startsWith('ADD_PRINT_')) job.items.push({ name, args, page, style: {} })
  }
  return job
}

/** By the service's code, from 1 on. */
const alignments = ['left', 'center', 'right']

function drawJob(job, section) {
  function put(content, { page, top, left, width, height }) {
    const further = Math.max(0, Math.floor(top / job.height))
    while (section.children.length <= page + further) {
      section.append(element('div', { className: 'page', style: `width:${job.width}mm;height:${job.height}mm` }))
    }
    content.style.cssText += `;top:${top - further * job.height}mm;left:${left}mm;width:${width}mm;height:${height}mm`
    return section.children[page + further].appendChild(content)
  }

  /** Markup with styles of its own. */
  function apart(html, style) {
    const flow = element('div', { innerHTML: html, style })
    const window = element('div', { style: 'overflow:hidden' })
    window.attachShadow({ mode: 'open' }).append(flow)
    return { window, flow }
  }

  /** What reaches the foot of the page goes on: the browser's columns say where it breaks. */
  function drawMarkup(box, html, { Offset2Top = 0 }) {
    const reachesFoot = box.top + box.height > job.height - 9
    if (job.modes.FULL_HEIGHT_FOR_OVERFLOW || !reachesFoot) {
      const { window, flow } = apart(html, 'display:flow-root;transform-origin:0 0')
      put(window, box)
      if (job.modes.FULL_HEIGHT_FOR_OVERFLOW)
        flow.style.scale = `1 ${Math.min(1, window.offsetHeight / flow.offsetHeight)}`
      return box
    }
    const top = box.top + length(Offset2Top)
    const height = box.top + box.height - top
    const flowing = `<div style="height:${box.top - top}mm"></div>${html}`
    const width = Math.ceil(box.width / perPixel) // whole pixels, or later pages lose their left border
    for (let column = 0; ; column++) {
      const style = `height:${height}mm;width:${width}px;column-width:${width}px;column-gap:0;column-fill:auto`
      const { window, flow } = apart(flowing, `${style};translate:${-column * width}px`)
      const place = { ...box, page: box.page + column, top, height }
      put(window, place)
      if (column + 1 < Math.round(flow.scrollWidth / flow.offsetWidth)) continue
      const end = flow.lastElementChild.getClientRects()
      return { ...place, height: (end[end.length - 1].bottom - window.getBoundingClientRect().top) * perPixel }
    }
  }

  let before
  for (const { name, args, page, style } of job.items) {
    const [top, left] = args.map(length)
    const box = { page, top, left, width: extent(args[2], left, job.width), height: extent(args[3], top, job.height) }
    if (style.LinkedItem === -1)
      Object.assign(box, { page: before.page, top: Math.max(0, before.top + before.height + top) })
    before = box

    if (name === 'ADD_PRINT_HTM') before = drawMarkup(box, args[4], style)
    else if (name === 'ADD_PRINT_LINE') {
      const line = element('div', { style: 'background:#000;min-width:1px;min-height:1px' })
      put(line, { ...box, height: length(args[2]) - top, width: length(args[3]) - left })
    } else if (name === 'ADD_PRINT_IMAGE') {
      const picture = element('div', { innerHTML: args[4] }).firstChild
      picture.style.cssText = `object-fit:${style.Stretch === 2 ? 'contain' : 'fill'};rotate:${-(style.Angle ?? 0)}deg;
        transform-origin:0 0;mix-blend-mode:multiply`
      put(picture, box)
    } else {
      const look = `font-size:${style.FontSize ?? 9}pt;font-weight:${style.Bold ? 700 : 400};
        text-align:${alignments[(style.Alignment ?? 1) - 1]}`
      put(element('div', { className: 'text', style: look }, args[4]), box)
    }
  }
}

const main = document.querySelector('main')
if (facts.jobs.length === 0) main.append(element('p', {}, '还没有打印任务。'))
for (const { id, time, printer, calls, isPrinted } of facts.jobs) {
  const job = readJob(calls)
  const section = element('section', { id: `job-${id}` })
  const heading = [time, job.name, printer, `${job.width} × ${job.height} mm`, isPrinted ? '已打印' : '缺纸，未打印']
  main.append(element('h2', {}, heading.join(' · ')), section)
  drawJob(job, section)
}

const form = document.querySelector('form')
form.installed.checked = facts.service.isInstalled
const fields = facts.service.printers.map(({ name, hasPaper }) => {
  const naming = element('input', { value: name, ariaLabel: '打印机名称' })
  const paper = element('input', { type: 'checkbox', checked: hasPaper })
  form.append(element('span', {}, naming, element('label', {}, paper, '有纸')))
  return { naming, paper }
})
form.addEventListener('change', () => {
  const printers = fields.map(({ naming, paper }) => ({ name: naming.value, hasPaper: paper.checked }))
  void fetch('printService', { method: 'PUT', body: JSON.stringify({ isInstalled: form.installed.checked, printers }) })
})
