import { afterEach, expect, test } from 'vitest'
import { utilityClasses } from './utilities'

afterEach(() => {
  document.head.innerHTML = ''
  document.body.innerHTML = ''
})

const transform = utilityClasses('src').transform as (css: string, id: string) => string
const styles = transform('', '/src/core/styles/utilities.css')

test.each([
  ['width0', { width: '0px' }],
  ['width300 own', { width: '300px' }],
  ['wid50 own', { width: '7px' }],
  ['width701 weight450 own', { width: '7px', fontWeight: 'normal' }],
  ['weight600 opacity4', { fontWeight: '600', opacity: '0.4' }],
  ['betweenEnd', { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-end' }],
  ['startStart', { flexDirection: 'row', justifyContent: 'flex-start', alignItems: 'flex-start' }],
  ['column', { flexDirection: 'column', justifyContent: 'center', alignItems: 'center' }],
  ['columnRoundStart', { flexDirection: 'column', justifyContent: 'space-around', alignItems: 'flex-start' }],
  ['columnStartCenter', { flexDirection: 'column', justifyContent: 'flex-start', alignItems: 'center' }],
])('%s', (names, expected) => {
  document.head.innerHTML = `<style>${styles}</style><style>.own { width: 7px }</style>`
  document.body.innerHTML = `<main class="utilities"><div class="${names}"></div></main>`
  expect(getComputedStyle(document.querySelector('div')!)).toMatchObject(expected)
})

test('a part of a screen that has such a name by chance is left alone', () => {
  document.head.innerHTML = `<style>${styles}</style>`
  document.body.innerHTML = '<p class="between width300"></p>'
  const { display, width } = getComputedStyle(document.querySelector('p')!)
  expect([display, width]).toEqual(['block', ''])
})
