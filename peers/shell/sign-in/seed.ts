import type { Studio } from '../../kernel/records'

export function seedIdentities({ collection }: Studio) {
  const identities: [service: string, name: string, clerkId: number][] = [
    ['wei', '慧敏', 1],
    ['wei', '晓棠不加班', 2],
    ['wei', '新来的小伙伴', 0],
    ['ding', '周慧敏', 1],
    ['ding', '新来的小伙伴', 0],
  ]
  for (const [service, name, clerkId] of identities) {
    collection('identities').insert({ service, name, picture: '', clerkId })
  }
}
