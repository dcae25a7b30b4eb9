import { openPlatform } from '@/common/apis'
import type { LevelledCategory, LevelledForm } from '@/common/content'
import { mapData } from '@/core/request'
import type { Side } from '../sides'

export interface CourseCategory extends LevelledCategory {
  level: 0 | 1
}

/** The user's own, or all that the user sees of one side. */
export const loadCategories = async (side?: Side) =>
  mapData(
    await openPlatform.anyCode.get<CourseCategory[] | null>(
      'university/course/category/list',
      side && { belongType: side },
      { fields: { level: 'number' } },
    ),
    // the parent tells the level, whatever the record says
    (categories) => (categories ?? []).map((one): CourseCategory => ({ ...one, level: one.parentId ? 1 : 0 })),
  )
export const loadCategory = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<LevelledCategory>(`university/course/category/findById/${id}`),
    ({ level, categoryName, parentId, sort }): LevelledForm => ({
      id,
      level: Number(level),
      categoryName,
      parentId: parentId || '',
      sort,
    }),
  )
export const saveCategory = ({ parentId, ...form }: LevelledForm) =>
  openPlatform.post('university/course/category/update', { ...form, parentId: form.level ? parentId : 0 })
export const deleteCategory = (id: number) => openPlatform.del(`university/course/category/del/${id}`)
