import { expect, test } from 'vitest'
import { userInfo } from '@/common/session'
import { openState, openStudio } from '@test/screen'
import { useHome } from './useHome'

test.each([[{}], [[]], ['ok'], [null]])('a refresh answered with %j leaves the user as they are', async (data) => {
  const { user, answer, sent } = openStudio()
  answer('refreshUserInfo', { code: 1, data })
  await openState(useHome)
  expect(sent('refreshUserInfo')).toHaveLength(1)
  expect(userInfo()).toEqual(user)
})
