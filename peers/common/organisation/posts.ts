import type { RoleName } from './defaultRoles'

/** What somebody can be chosen as, by the `perms` of its entry in the tree: any role may be given a post. */
export const posts = {
  developer: 'STORE_DEVELOPER',
  purifier: 'STORE_PURIFIER',
  inviter: 'STORE_INVITER',
  salesman: 'STORE_SALESMAN',
  receiver: 'STORE_RECEIVER',
  photographer: 'STORE_PHOTOGRAPHER',
  photographerAssistant: 'STORE_PHOTOGRAPHER_ASSISTANT',
  dresser: 'STORE_DRESSER',
  dresserAssistant: 'STORE_DRESSER_ASSISTANT',
  guidance: 'STORE_GUIDANCE',
  guidanceAssistant: 'STORE_GUIDANCE_ASSISTANT',
  beginner: 'STORE_BEGINNER',
  selecter: 'STORE_SELECTER',
  refiner: 'STORE_REFINER',
  designer: 'STORE_DESIGNER',
  proofShower: 'STORE_PROOF_SHOWER',
  pickUp: 'STORE_PICK_UP',
  cashier: 'STORE_CASHIER',
} as const

const holders: Record<keyof typeof posts, [name: string, roles: RoleName[]]> = {
  developer: ['客资开发', ['店长', '前台', '门市', '网销']],
  purifier: ['客资提纯', ['网销']],
  inviter: ['邀约', ['店长', '前台', '邀约', '网销']],
  salesman: ['门市', ['门市']],
  receiver: ['接待', ['门市', '前台']],
  photographer: ['摄影师', ['摄影师']],
  photographerAssistant: ['摄影助理', ['摄影助理']],
  dresser: ['化妆师', ['化妆师']],
  dresserAssistant: ['化妆助理', ['化妆助理']],
  guidance: ['引导师', ['引导师']],
  guidanceAssistant: ['引导助理', ['引导助理']],
  beginner: ['初修师', ['初修师']],
  selecter: ['选片师', ['选片师']],
  refiner: ['精修师', ['精修师']],
  designer: ['设计师', ['设计师']],
  proofShower: ['看版师', ['看版师']],
  pickUp: ['取件', ['取件员', '前台']],
  cashier: ['收款', ['财务', '前台']],
}

/** The posts as rights of the tree. */
export const postRights = Object.fromEntries(
  Object.entries(holders).map(([post, [name, roles]]) => [
    posts[post as keyof typeof posts],
    { name, roles, only: true as const },
  ]),
)
