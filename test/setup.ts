import { config } from '@vue/test-utils'
import { installKit } from '@/core/kit'

config.global.plugins = [{ install: installKit }]
