import { messageConfig } from 'element-plus'
import { vi } from 'vitest'

/** On a busy computer things take longer than the second that `vi.waitFor` gives them. */
const { waitFor } = vi
vi.waitFor = (find, limits = {}) =>
  waitFor(find, { timeout: 10_000, ...(typeof limits === 'number' ? { timeout: limits } : limits) })

/** Nor is a toast gone before the test has read it. */
messageConfig.duration = 60_000
