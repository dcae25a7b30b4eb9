import { ok, route } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'

export const clockEndpoints = [route('post', 'sorvane/setting/getSystemTime', 'everybody', () => ok(momentText()))]
