import { config, disableAutoUnmount } from '@vue/test-utils'
import { installHelpers } from '@/core/helpers/install'
import { installKit } from '@/core/kit'

config.global.plugins = [{ install: installKit }, { install: installHelpers }]
// Test files share what they import; each says for itself whether it wants its components unmounted.
disableAutoUnmount()
// Nor does a file find what the one before it left on the page.
document.body.replaceChildren()
