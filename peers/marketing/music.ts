import { ok, route } from '../kernel/endpoint'
import { mayEditActivities } from './menu'

const track = (bgmName: string, seconds: number) => ({ bgmName, bgmUrl: `/uploadFile/silence/${seconds}` })

/** What plays on the customers' pages, by category. */
const categories = [
  { id: 1, dict: '温馨', bgmList: [track('午后的摇篮', 90), track('小手拉大手', 75)] },
  { id: 2, dict: '欢快', bgmList: [track('生日快乐', 60), track('奔跑吧宝贝', 80)] },
]

export const musicEndpoint = route('get', 'bgm/getBgm', mayEditActivities, () => ok(categories))
