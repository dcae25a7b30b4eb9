import { expect, test } from 'vitest'
import { focusFirstField } from './firstField'

const name = '<input id="name">'
const remark = '<textarea id="remark"></textarea>'
const required = (field: string) => `<div class="is-required">${field}</div>`
const tree = (value = '') => `<div class="el-cascader"><input id="channel" value="${value}"></div>`

test.each([
  ['the first text, though a choice has to be made after it', name + required(tree()), 'name'],
  ['a choice that has to be made before any text', required(tree()) + name, 'channel'],
  ['past choices that can be left out', tree() + required(name), 'name'],
  ['past what is filled while something has to be', '<input value="周敏敏">' + required(remark), 'remark'],
  ['at the top of what is filled', '<input id="name" value="周敏敏">' + remark, 'name'],
  ['nowhere on a paper, which is read first', `<div class="print-content">${remark}</div>`, undefined],
])('a form begins %s', (_, fields, expected) => {
  document.body.innerHTML = `<form>${fields}</form>`
  expect(focusFirstField(document.querySelector('form')!)?.id).toBe(expected)
})

test('where its first choice is made meanwhile, it begins after that, unless the user has gone elsewhere', () => {
  document.body.innerHTML = `<form>${required(tree())}${name}${remark}</form>`
  const form = document.querySelector('form')!
  const begun = focusFirstField(form)
  document.querySelector<HTMLInputElement>('#channel')!.value = '美团'
  expect(focusFirstField(form, begun)?.id).toBe('name')
  document.querySelector<HTMLElement>('#remark')!.focus()
  expect(focusFirstField(form, begun)?.id).toBe('remark')
})

test('the first key replaces a stored text, as it does after Tab', () => {
  document.body.innerHTML = '<form><input value="1599"></form>'
  const { selectionStart, selectionEnd } = focusFirstField(document.querySelector('form')!) as HTMLInputElement
  expect([selectionStart, selectionEnd]).toEqual([0, 4])
})
