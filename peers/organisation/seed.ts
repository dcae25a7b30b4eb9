import type { Studio } from '../kernel/records'
import { storeTypes, hashPassword, demoPassword, type Store, type Department, type Role } from './records'

const roles: Role[] = [
  { id: 1, name: '店长', roleLevel: 1, denied: [] },
  { id: 2, name: '前台', roleLevel: 3, denied: ['administratorlist_*', '*_delete'] },
  { id: 3, name: '平台运营', roleLevel: 0, denied: [] },
  { id: 4, name: '门市', roleLevel: 3, denied: ['administratorlist_*', '*_delete'] },
  { id: 5, name: '摄影师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 6, name: '化妆师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 7, name: '引导师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 8, name: '初修师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 9, name: '选片师', roleLevel: 4, denied: ['administratorlist_*', '*_delete'] },
  { id: 10, name: '精修师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 11, name: '设计师', roleLevel: 4, denied: ['administratorlist_*', '*_delete', '*_add'] },
  { id: 12, name: '网销', roleLevel: 4, denied: ['administratorlist_*', '*_delete'] },
  { id: 13, name: '财务', roleLevel: 2, denied: ['administratorlist_*'] },
]

const departments: Department[] = [
  { id: 1, storeId: 1, parentId: 0, departmentName: '门市部' },
  { id: 2, storeId: 1, parentId: 0, departmentName: '摄影部' },
  { id: 3, storeId: 1, parentId: 2, departmentName: '化妆引导组' },
  { id: 4, storeId: 1, parentId: 0, departmentName: '后期部' },
  { id: 5, storeId: 1, parentId: 4, departmentName: '设计组' },
  { id: 6, storeId: 1, parentId: 0, departmentName: '网销部' },
  { id: 7, storeId: 1, parentId: 0, departmentName: '财务部' },
  { id: 8, storeId: 2, parentId: 0, departmentName: '门市部' },
  { id: 9, storeId: 2, parentId: 0, departmentName: '摄影部' },
  { id: 10, storeId: 2, parentId: 0, departmentName: '后期部' },
  { id: 11, storeId: 3, parentId: 0, departmentName: '运营部' },
]

/** Name, role and department of the staff, in the order of their ids. */
const staff: [name: string, roleId: number, departmentId: number][] = [
  ['周慧敏', 1, 1],
  ['林晓棠', 2, 1],
  ['沈知远', 3, 11],
  ['陈雨桐', 4, 1],
  ['许佳宁', 4, 1],
  ['何嘉树', 5, 2],
  ['唐一鸣', 5, 2],
  ['罗子轩', 5, 2],
  ['叶清欢', 6, 3],
  ['苏婉儿', 6, 3],
  ['江小鱼', 7, 3],
  ['方圆圆', 7, 3],
  ['韩墨白', 8, 4],
  ['曹思齐', 8, 4],
  ['温如玉', 9, 1],
  ['秦书瑶', 10, 4],
  ['孟繁星', 10, 4],
  ['顾南乔', 11, 5],
  ['潘若溪', 12, 6],
  ['邓子涵', 12, 6],
  ['谢安然', 13, 7],
  ['梁静怡', 1, 8],
  ['宋明轩', 4, 8],
  ['范冰洁', 5, 9],
  ['黎晨曦', 6, 9],
  ['邱泽宇', 10, 10],
  ['夏知秋', 11, 10],
]

export function seedOrganisation({ collection }: Studio) {
  collection('storeGroups').insert({
    id: 1,
    name: '晨光影像',
    managerName: '周慧敏',
    logoUrl: '',
    createTime: '2019-03-08 10:00:00',
  })
  collection('storeGroups').insert({
    id: 2,
    name: '平台运营中心',
    managerName: '沈知远',
    logoUrl: '',
    createTime: '2018-01-02 09:00:00',
  })
  const stores: Store[] = [
    {
      id: 1,
      storeGroupId: 1,
      name: '晨光儿童摄影湖滨店',
      storeType: storeTypes.child,
      phone: '0571-88001122',
      address: '湖滨路 128 号',
      managerName: '周慧敏',
      logoUrl: '',
      createTime: '2019-03-08 10:00:00',
    },
    {
      id: 2,
      storeGroupId: 1,
      name: '晨光婚纱摄影城西店',
      storeType: storeTypes.wedding,
      phone: '0571-88003344',
      address: '文二西路 56 号',
      managerName: '梁静怡',
      logoUrl: '',
      createTime: '2021-05-20 10:00:00',
    },
    {
      id: 3,
      storeGroupId: 2,
      name: '平台运营中心',
      storeType: storeTypes.combined,
      phone: '0571-88000000',
      address: '西溪路 1 号',
      managerName: '沈知远',
      logoUrl: '',
      createTime: '2018-01-02 09:00:00',
    },
  ]
  for (const store of stores) collection('stores').insert(store)
  for (const role of roles) collection('roles').insert(role)
  for (const department of departments) collection('departments').insert(department)
  staff.forEach(([name, roleId, departmentId], index) =>
    collection('clerks').insert({
      id: index + 1,
      storeId: departments.find(({ id }) => id === departmentId)!.storeId,
      departmentId,
      roleId,
      name,
      account: String(13_800_000_001 + index),
      passwordHash: hashPassword(demoPassword),
      headUrl: '',
      status: 1,
    }),
  )
}
