import { defineAsyncComponent } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import { leftPaper } from './learner/exam/leftPaper'

/** One list, about seven things. */
const statisticsScreens = Object.entries({
  userExamStatistics: { title: '考试统计', of: 'exams' },
  userPlanStatistics: { title: '学习计划统计', of: 'plans' },
  userStudyRanking: { title: '员工学时排行', of: 'studies' },
  userCreditRanking: { title: '员工学分排行', of: 'credits' },
  storeStudyRanking: { title: '门店学时排行', of: 'storeStudies' },
  storeCreditRanking: { title: '门店学分排行', of: 'storeCredits' },
  courseStudyStatistics: { title: '课程统计', of: 'courses' },
}).map(([name, { title, of }]): RouteRecordRaw => ({
  name,
  path: `/${name}`,
  component: () => import('./statistics/StatisticsList.vue'),
  props: { of },
  meta: { title, isTab: true, keepAlive: true },
}))

export const universityScreens: RouteRecordRaw[] = [
  // Courses and their lessons
  {
    name: 'courseCategory',
    path: '/tullabeeUniversity/category',
    component: () => import('./categories/CourseCategories.vue'),
    meta: { title: '课程目录', isTab: true, keepAlive: true },
  },
  {
    name: 'courseManage',
    path: '/tullabeeUniversity/course',
    component: () => import('./courses/CourseManage.vue'),
    meta: { title: '课程管理', isTab: true, keepAlive: true },
  },
  {
    name: 'roleCategory',
    path: '/roleCategory',
    component: () => import('./grants/RoleGrants.vue'),
    meta: { title: '课程权限', isTab: true, keepAlive: true },
  },
  {
    name: 'courseAuditor',
    path: '/tullabeeUniversity/courseAuditor',
    component: () => import('./audits/CourseAuditor.vue'),
    meta: { title: '课程审核', isTab: true, keepAlive: true },
  },
  {
    name: 'courseCommentAuditor',
    path: '/courseCommentAuditor',
    component: () => import('./audits/CourseCommentAuditor.vue'),
    meta: { title: '课程评论审核', isTab: true, keepAlive: true },
  },

  // Questions, papers, exercises and exams
  {
    name: 'bankManage',
    path: '/bankManage',
    component: () => import('./banks/BankManage.vue'),
    meta: { title: '题库管理', isTab: true, keepAlive: true },
  },
  {
    name: 'paperManage',
    path: '/paperManage',
    component: () => import('./papers/PaperManage.vue'),
    meta: { title: '试卷管理', isTab: true, keepAlive: true },
  },
  {
    name: 'exerciseManage',
    path: '/exerciseManage',
    component: () => import('./exercises/ExerciseManage.vue'),
    meta: { title: '练习管理', isTab: true, keepAlive: true },
  },
  {
    name: 'examManage',
    path: '/examManage',
    component: () => import('./exams/ExamManage.vue'),
    meta: { title: '考试管理', isTab: true, keepAlive: true },
  },
  {
    name: 'studyPlan',
    path: '/tullabeeUniversity/studyPlan',
    component: () => import('./study-plans/StudyPlans.vue'),
    meta: { title: '学习计划', isTab: true, keepAlive: true },
  },
  // parts of the list of plans: without tabs of their own
  {
    name: 'addStudyPlan',
    path: '/tullabeeUniversity/addStudyPlan',
    component: () => import('./study-plans/AddStudyPlan.vue'),
    meta: { title: '添加学习计划' },
  },
  {
    name: 'studyPlanInfo',
    path: '/tullabeeUniversity/studyPlanInfo',
    component: () => import('./study-plans/PlanProgress.vue'),
    meta: { title: '学习计划跟踪' },
  },

  // The learner's pages
  {
    path: '/ShadowHome',
    component: () => import('./learner/shell/LearnerShell.vue'),
    redirect: { name: 'filmHome' },
    children: [
      {
        name: 'filmHome',
        path: 'filmHome',
        component: () => import('./learner/home/FilmHome.vue'),
        beforeEnter: () => leftPaper() ?? true,
        meta: { title: '在线学习', isTab: true },
      },
      {
        name: 'filmClass',
        path: 'filmClass',
        component: () => import('./learner/course-browser/CourseBrowser.vue'),
        props: { belongType: 'A' },
        meta: { title: 'Kestrow课程' },
      },
      {
        name: 'filmShopClass',
        path: 'filmShopClass',
        component: () => import('./learner/course-browser/CourseBrowser.vue'),
        props: { belongType: 'B' },
        meta: { title: '门店课程' },
      },
      {
        name: 'filmVideoPlan',
        path: 'filmVideoPlan',
        component: () => import('./learner/player/CoursePlayer.vue'),
        meta: { title: '课程学习' },
      },
      {
        name: 'filmHistoryLog',
        path: 'filmHistoryLog',
        component: () => import('./learner/records/LearningHistory.vue'),
        meta: { title: '我学过的' },
      },
      {
        name: 'filmPersonAge',
        path: 'filmPersonAge',
        component: () => import('./learner/records/LearnerProfile.vue'),
        meta: { title: '学员主页' },
      },
      {
        name: 'filmLearnRules',
        path: 'filmLearnRules',
        component: () => import('./learner/credits/LearnRules.vue'),
        meta: { title: '学分' },
      },
      {
        name: 'filmStudyTest',
        path: 'filmStudyTest',
        component: () => import('./learner/tasks/MyTasks.vue'),
        meta: { title: '我的学习计划和考试' },
      },
      {
        name: 'filmStudyDetails',
        path: 'filmStudyDetails',
        component: () => import('./learner/plan/PlanDetail.vue'),
        meta: { title: '学习计划' },
      },
      {
        name: 'filmTestDetails',
        path: 'filmTestDetails',
        component: () => import('./learner/exam/ExamDetail.vue'),
        meta: { title: '考试详情' },
      },
      {
        name: 'filmTestPaper',
        path: 'filmTestPaper',
        component: () => import('./learner/exam/ExamPaper.vue'),
        meta: { title: '答题' },
      },
      {
        name: 'filmTestLog',
        path: 'filmTestLog',
        component: () => import('./learner/exam/AnswerSheet.vue'),
        meta: { title: '答题回顾' },
      },
    ],
  },

  {
    name: 'onlineCourseList',
    path: '/onlineCourseList',
    component: () => import('./learner/course-browser/OnlineCourses.vue'),
    meta: { title: '线上课程', isTab: true, keepAlive: true },
  },

  // Offline courses, memberships and statistics
  {
    name: 'offlineCourseManage',
    path: '/offlineCourseManage',
    component: () => import('./offline/courses/OfflineCourses.vue'),
    meta: { title: '线下课程管理', isTab: true, keepAlive: true },
  },
  // part of the list of courses: without a tab of its own
  {
    name: 'vipSchedule',
    path: '/vipSchedule/:courseId?',
    component: () => import('./offline/schedules/CourseSchedules.vue'),
    meta: { title: '排期管理' },
  },
  {
    name: 'offlineCourseList',
    path: '/offlineCourseList',
    component: () => import('./offline/OfflineCourseList.vue'),
    meta: { title: '线下课程', isTab: true, keepAlive: true },
  },
  {
    name: 'studioCommentReview',
    path: '/studioCommentReview',
    component: () => import('./offline/comments/StudioComments.vue'),
    meta: { title: '线下评论审核', isTab: true, keepAlive: true },
  },
  {
    name: 'vipOrderList',
    path: '/vipOrderList',
    component: () => import('./memberships/VipOrderList.vue'),
    meta: { title: '商学院会员', isTab: true, keepAlive: true },
  },
  {
    name: 'reportBoard',
    path: '/reportBoard',
    component: () => import('./report-board/ReportBoard.vue'),
    meta: { title: '简报看板', isTab: true, keepAlive: true },
  },
  // the board's detail: without a tab of its own
  {
    name: 'filmListDetails',
    path: '/filmListDetails',
    component: () => import('./report-board/StoreStudyDetail.vue'),
    meta: { title: '门店学习明细' },
  },
  {
    name: 'staffStatement',
    path: '/staffStatement',
    component: () => import('./statistics/StaffStatement.vue'),
    meta: { title: '员工学习统计', isTab: true, keepAlive: true },
  },
  ...statisticsScreens,
]

export const universityCompanions = [defineAsyncComponent(() => import('./learner/exam/ExamWatch.vue'))]
