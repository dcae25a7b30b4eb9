import { own } from '../../common/organisation/access'
import { atWork } from '../../common/organisation/presence'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { mentions, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { spreadsheet } from '../../kernel/spreadsheet'
import type { DoorTeam } from '../choices'
import { gone } from './common'
import { settingsPage } from './menu'

const posts = [
  { label: '摄影师', id: 'photographerId', name: 'photographer' },
  { label: '化妆师', id: 'dresserId', name: 'dresser' },
  { label: '引导师', id: 'guidanceId', name: 'guidance' },
  { label: '初修师', id: 'beginnerId', name: 'beginner' },
  { label: '选片师', id: 'selectId', name: 'selectner' },
  { label: '精修师', id: 'refinerId', name: 'refiner' },
  { label: '设计师', id: 'designerId', name: 'designer' },
] as const
type Post = (typeof posts)[number]

/** A team with its members and their names. Whoever has left leaves a gap. */
export function doorTeamRow(studio: Studio, team: Readonly<DoorTeam>) {
  const crew = posts.flatMap(({ id, name }) => {
    const member = atWork(studio, team[id])
    return [
      [id, member?.id ?? ''],
      [name, member?.name ?? ''],
    ]
  })
  return { ...team, ...(Object.fromEntries(crew) as Pick<DoorTeam, Post['id']> & Record<Post['name'], string>) }
}

type Row = ReturnType<typeof doorTeamRow>
const cellsOf = (row: Row) => [row.teamName, ...posts.map(({ name }) => row[name])]

const findTeams = (call: Call) =>
  call
    .collection('doorTeams')
    .where({ storeId: call.store.id })
    .map((team) => doorTeamRow(call, team))
    .filter((row) => mentions(call.body.messageName, ...cellsOf(row)))

export const doorTeamEndpoints = [
  route('post', 'doorTeam/list', settingsPage, (call) => ok(pageOf(findTeams(call), call.body))),

  /** Says in which teams somebody is already. */
  route('get', 'doorTeam/get/:clerkId', settingsPage, (call) => {
    const clerk = own(call, 'clerks', call.params.clerkId)
    const teams = findTeams(call).filter((team) => posts.some(({ id }) => team[id] === clerk?.id))
    const names = teams.map(({ teamName }) => `“${teamName}”`).join('、')
    return ok(names && `${clerk?.name}已在${names}中，是否仍要安排？`)
  }),

  route<Fields & { teamName?: string }>('post', 'doorTeam/save', settingsPage, (call) => {
    const { collection, store, body } = call
    const stored = own(call, 'doorTeams', body.id)
    if (body.id && !stored) return gone()
    const teamName = body.teamName?.trim()
    if (!teamName) return refuse('请输入小组名称')
    const key = { storeId: store.id, teamName }
    if (
      collection('doorTeams')
        .where(key)
        .some(({ id }) => id !== stored?.id)
    )
      return refuse(`“${teamName}”已存在`)
    const stranger = posts.find(({ id }) => body[id] && !own(call, 'clerks', body[id]))
    if (stranger) return refuse(`所选${stranger.label}不是本店员工`)
    const crew = Object.fromEntries(posts.map(({ id }) => [id, Number(body[id]) || ''])) as Pick<DoorTeam, Post['id']>
    return ok(collection('doorTeams').save({ ...key, ...crew, id: stored?.id, isUsing: 1 }))
  }),

  route('delete', 'doorTeam/:id', settingsPage, (call) => {
    if (!own(call, 'doorTeams', call.params.id)) return gone()
    call.collection('doorTeams').remove(call.params.id)
    return ok()
  }),
]

export const doorTeamExport = route('post', 'crm/doorTeam/export', settingsPage, (call) =>
  spreadsheet([['上门团队名称', ...posts.map(({ label }) => label)], ...findTeams(call).map(cellsOf)]),
)
