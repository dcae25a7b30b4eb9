import { afterEach, expect, test } from 'vitest'
import { changeElsewhere } from '@test/page'
import { clearSessionStore, localText, localValue, sessionText } from './storage'

afterEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

test('texts are kept as they are, values as JSON; what is no JSON counts as absent', () => {
  localText('name').set('晨光')
  localValue<string[]>('names').set(['晨光'])
  expect([localStorage.getItem('name'), localStorage.getItem('names')]).toEqual(['晨光', '["晨光"]'])
  expect([localValue('name').get(), localValue('names').get()]).toEqual([undefined, ['晨光']])
})

test('changes of this window and of others are followed apart, until that is stopped', () => {
  const [here, elsewhere]: [unknown[], unknown[]] = [[], []]
  const stops = [
    localValue('count').onOwnChange((count) => here.push(count)),
    localValue('count').onChange((count) => elsewhere.push(count)),
  ]
  localValue('count').set(1)
  changeElsewhere('count', '2')
  sessionText('count').set('3')
  localValue('count').remove()
  for (const stop of stops) stop()
  localValue('count').set(4)
  expect([here, elsewhere]).toEqual([[1, undefined], [2]])
})

test('clearing the session spares what is named, and what belongs to an embedded page', () => {
  const [kept, gone] = [sessionText('kept'), sessionText('gone')]
  kept.set('1')
  gone.set('2')
  sessionStorage.setItem('embedded:gone', '3')
  clearSessionStore({ except: [kept] })
  expect(Object.keys(sessionStorage).sort()).toEqual(['embedded:gone', 'kept'])
})
