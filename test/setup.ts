import { config } from '@vue/test-utils'

// Tests of the host run without a page.
if (typeof window !== 'undefined') {
  const { installKit } = await import('@/core/kit')
  const { installHelpers } = await import('@/core/helpers/install')
  config.global.plugins = [{ install: installKit }, { install: installHelpers }]
}
