/** The ids of the roles that every store finds. */
export const roleIds = {
  店长: 1,
  前台: 2,
  平台运营: 3,
  门市: 4,
  摄影师: 5,
  化妆师: 6,
  引导师: 7,
  初修师: 8,
  选片师: 9,
  精修师: 10,
  设计师: 11,
  网销: 12,
  财务: 13,
  邀约: 14,
  摄影助理: 15,
  化妆助理: 16,
  引导助理: 17,
  看版师: 18,
  取件员: 19,
  超级管理员: 20,
}

export type RoleName = keyof typeof roleIds
