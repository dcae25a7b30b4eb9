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
  ['nowhere on a paper, which is read first', `<div class="print-content">${remark}</div>`, ''],
])('a form begins %s', (_, fields, expected) => {
  document.body.innerHTML = `<form>${fields}</form>`
  focusFirstField(document.querySelector('form')!)
  expect(document.activeElement?.id).toBe(expected)
})

test('where its first choice is made meanwhile, it begins after that, unless the user has gone elsewhere', () => {
  document.body.innerHTML = `<form>${required(tree())}${name}${remark}</form>`
  const form = document.querySelector('form')!
  focusFirstField(form)
  document.querySelector<HTMLInputElement>('#channel')!.value = '美团'
  focusFirstField(form)
  expect(document.activeElement?.id).toBe('name')
  document.querySelector<HTMLElement>('#remark')!.focus()
  // looked at again at each piece that comes late
  for (const _ of ['editor', 'labels']) focusFirstField(form)
  expect(document.activeElement?.id).toBe('remark')
  document.querySelector<HTMLElement>('#channel')!.focus() // where the form began before its record came
  focusFirstField(form)
  expect(document.activeElement?.id).toBe('channel')
})

test('what comes under a mask ends no beginning: the mask gives the focus back, not the user', () => {
  document.body.innerHTML = `<form>${required(tree())}${name}</form>`
  const form = document.querySelector('form')!
  focusFirstField(form)
  form.setAttribute('inert', '')
  focusFirstField(form)
  form.removeAttribute('inert')
  const channel = document.querySelector<HTMLInputElement>('#channel')!
  channel.value = '美团'
  channel.focus()
  focusFirstField(form)
  expect(document.activeElement?.id).toBe('name')
})

test('the first key replaces a stored text, as it does after Tab', () => {
  document.body.innerHTML = '<form><input value="1599"></form>'
  focusFirstField(document.querySelector('form')!)
  const { selectionStart, selectionEnd } = document.querySelector('input')!
  expect([selectionStart, selectionEnd]).toEqual([0, 4])
})
