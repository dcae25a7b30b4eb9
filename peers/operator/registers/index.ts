import type { Area } from '../../common/area'
import { releaseNotesPage } from '../../common/callers'
import type { Page } from '../../common/page'
import { imageServerPage, problemPage } from '../registerPages'
import { appVersionEndpoints, appVersionPage, seedAppVersions } from './appVersions'
import { callLogEndpoints, callLogPage } from './callLog'
import { feedbackEndpoints, feedbackPage, seedFeedback } from './feedback'
import { imageServerEndpoints, seedImageServers } from './imageServers'
import { problemEndpoints, seedProblems } from './problems'
import { releaseNoteEndpoints } from './releaseNotes'
import { seedWhitelist, whitelistEndpoints, whitelistPage } from './whitelist'

const page = (name: string, url: string): Page => ({ directory: '平台运营', name, url, roles: 'operator' })

/** Image servers, problems, feedback, versions and the call log. */
export const registers: Area = {
  name: 'registers',
  seeds: {
    whitelist: seedWhitelist,
    appVersions: seedAppVersions,
    imageServers: seedImageServers,
    feedback: seedFeedback,
    problems: seedProblems,
  },
  menu: [
    page('图片服务器', imageServerPage),
    page('问题跟踪', problemPage),
    page('反馈审核', feedbackPage),
    page('版本说明', releaseNotesPage),
    page('APP版本', appVersionPage),
    page('接口白名单', whitelistPage),
    page('系统调用日志', callLogPage),
  ],
  endpoints: {
    storeApi: [...releaseNoteEndpoints, ...callLogEndpoints, ...feedbackEndpoints],
    erpApi: [...imageServerEndpoints, ...problemEndpoints],
    openPlatform: [...whitelistEndpoints, ...appVersionEndpoints],
  },
}
