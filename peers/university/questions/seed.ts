import { operatorStoreId } from '../../common/organisation/records'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

type Line = [type: number, stem: string, options: string[], answer: string, analysis?: string]

const lighting: Line[] = [
  [
    0,
    '拍摄新生儿时，主灯最好放在哪里？',
    ['正前方平射', '侧上方 45 度', '正下方', '背后'],
    'B',
    '侧上方的柔光最接近自然光。',
  ],
  [0, '柔光箱离人物越近，光线会怎样？', ['越硬', '越柔', '没有变化'], 'B'],
  [
    1,
    '下面哪些办法可以让背景更亮？',
    ['单独给背景打光', '让人物离背景更远并补光', '降低快门速度配合环境光', '关掉所有灯'],
    'ABC',
  ],
  [2, '闪光灯可以直射新生儿的眼睛。', [], '错误', '应避免直射，使用反射或柔光。'],
  [3, '请说明逆光拍摄全家福时的三个注意事项。', [], '给面部补光；避免镜头眩光；控制背景曝光。'],
  [0, '一张合影里有六个人，合适的光圈是？', ['f/1.4', 'f/2', 'f/2.8', 'f/8', 'f/22', 'f/32'], 'D'],
]
const service: Line[] = [
  [0, '客户到店后，第一件事是什么？', ['递上价目表', '问好并请坐', '直接带去换装'], 'B'],
  [1, '选片前应该准备好什么？', ['完成初修的照片', '客户的订单信息', '收据本', '茶水'], 'ABD'],
  [2, '客户当天就可以带走全部底片。', [], '错误'],
  [3, '客户觉得加挑太贵，你会怎样回应？', [], '先理解客户的预算，再按照片的意义帮他取舍，不催促。'],
]
const own: Line[] = [
  [0, '本店儿童摄影的拍摄时长一般是？', ['半小时', '一个半小时', '四小时'], 'B'],
  [2, '本店每周一上午盘点服装。', [], '正确'],
]

export function seedQuestions({ collection }: Studio) {
  const banks: [storeId: number, bankName: string, lines: Line[]][] = [
    [operatorStoreId, '布光基础', lighting],
    [operatorStoreId, '门市接待', service],
    [1, '湖滨店新人必知', own],
  ]
  for (const [storeId, bankName, lines] of banks) {
    const bank = collection('questionBanks').insert({ storeId, bankName, createTime: minutesAgo(60 * 1440 + 200) })
    lines.forEach(([type, stem, options, answer, analysis = ''], index) =>
      collection('questions').insert({
        type,
        stem,
        choices: options.length
          ? JSON.stringify(Object.fromEntries(options.map((text, at) => ['ABCDEF'[at], text])))
          : '',
        answer,
        analysis,
        bankId: bank.id,
        courseId: 0,
        score: 0,
        createTime: minutesAgo(59 * 1440 - index * 7),
      }),
    )
  }
}
