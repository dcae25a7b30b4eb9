import { contentAudits } from '../../../facts/content'
import { questionTypes } from '../../../facts/university'
import { staffAtWork } from '../../common/organisation/presence'
import { operatorStoreId } from '../../common/organisation/records'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankCourse, blankLesson } from './records'

const trees: [storeId: number, tree: Record<string, string[]>][] = [
  [
    operatorStoreId,
    {
      摄影: ['新生儿拍摄', '儿童引导', '布光'],
      门市: ['接待与签单', '选片销售'],
      后期: ['修图基础'],
      管理: ['团队管理'],
    },
  ],
  [1, { 新人入职: ['本店流程', '服装与道具'], 每周分享: ['优秀作品'] }],
]

function seedCategories({ collection }: Studio) {
  const categories = collection('courseCategories')
  for (const [storeId, tree] of trees) {
    const names = Object.keys(tree)
    // the first level first: the page files a new course at 2 and 9 unless told otherwise
    const tops = names.map((categoryName, sort) =>
      categories.insert({ storeId, level: 0, categoryName, parentId: 0, sort }),
    )
    for (const { id, categoryName: top } of tops)
      tree[top]!.forEach((categoryName, sort) =>
        categories.insert({ storeId, level: 1, categoryName, parentId: id, sort }),
      )
  }
}

type LessonLine = [name: string, minutes: number, credit: number, verifyStatus?: number]
type CourseLine = [storeId: number, category: string, name: string, motif: Motif, type: number, lessons: LessonLine[]]
const lines: CourseLine[] = [
  [
    operatorStoreId,
    '布光',
    '一盏灯拍全家福',
    'camera',
    1,
    [
      ['灯位与距离', 12, 2],
      ['反光板怎么放', 8, 1],
    ],
  ],
  [
    operatorStoreId,
    '新生儿拍摄',
    '新生儿安全摆姿',
    'child',
    1,
    [
      ['裹布的三种手法', 15, 3],
      ['安抚与节奏', 11, 2],
    ],
  ],
  [
    operatorStoreId,
    '接待与签单',
    '第一通电话怎么打',
    'print',
    2,
    [
      ['开场三句话', 6, 1],
      ['约到店的时间', 5, 1],
    ],
  ],
  [operatorStoreId, '选片销售', '让客户自己留下照片', 'album', 1, [['选片前的准备', 9, 2]]],
  [operatorStoreId, '布光', '曝光一百二十问', 'camera', 1, [['光圈、快门和感光度的换算', 10, 2]]],
  [operatorStoreId, '团队管理', '新人上岗考核', 'child', 1, [['考核前要知道的事', 5, 1]]],
  [
    1,
    '本店流程',
    '湖滨店的一天',
    'scene',
    1,
    [
      ['开门与交接', 7, 1],
      ['晚间盘点', 6, 1, contentAudits.waiting],
    ],
  ],
  [1, '服装与道具', '服装间整理', 'gift', 1, [['按码数归位', 4, 1, contentAudits.refused]]],
]
const definitions = ['1', '2', '3']

export function seedCourses(studio: Studio) {
  seedCategories(studio)
  const { collection } = studio
  lines.forEach(([storeId, category, courseName, motif, courseType, lessons], place) => {
    const { id: categoryId2 } = collection('courseCategories')
      .where({ storeId })
      .find(({ categoryName }) => categoryName === category)!
    const [author] = staffAtWork({ collection }, { storeId })
    const made = { clerkId: author?.id ?? 0, createTime: minutesAgo((90 - place * 9) * 1440 + 35) }
    const course = collection('courses').insert({
      ...blankCourse,
      ...made,
      storeId,
      categoryId2,
      vip: 1,
      courseName,
      courseType,
      picUrl: picture(motif, courseName),
      courseDescription: `<p>${lessons.map(([name]) => name).join('、')}。</p>`,
    })
    lessons.forEach(([name, minutes, credit, verifyStatus = contentAudits.passed], sort) => {
      const media = (courseType === 1 ? definitions.slice(sort) : ['1']).map((definition) =>
        collection('media').insert({
          name,
          url: `${demoFilm}?${course.id}-${sort}`,
          duration: minutes * 60,
          definition,
        }),
      )
      collection('lessons').insert({
        ...blankLesson,
        ...made,
        categoryId3: course.id,
        courseName: name,
        credit,
        sort,
        verifyStatus,
        courseDetail: '',
        totalPeriod: minutes * 60,
        picUrl: picture(motif, name),
        mediaIds: media.map(({ id }) => id),
      })
    })
  })
  seedCourseQuestions(studio)
}

function seedCourseQuestions({ collection }: Studio) {
  const [course] = collection('courses').all()
  const place = { bankId: 0, courseId: course!.id, createTime: course!.createTime, analysis: '' }
  const choices = JSON.stringify({ A: '越硬', B: '越柔', C: '没有变化' })
  collection('questions').insert({
    ...place,
    type: questionTypes.single,
    stem: '柔光箱离人物越近，光线会怎样？',
    choices,
    answer: 'B',
    score: 40,
  })
  collection('questions').insert({
    ...place,
    type: questionTypes.judgement,
    stem: '反光板应放在主灯的同一侧。',
    choices: '',
    answer: '错误',
    score: 20,
  })
  collection('questions').insert({
    ...place,
    type: questionTypes.essay,
    stem: '请画出你给六口之家布的灯位，并说明理由。',
    choices: '',
    answer: '主灯在侧上方，反光板补暗部',
    score: 40,
  })
}
