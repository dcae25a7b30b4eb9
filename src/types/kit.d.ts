import type { ElInfiniteScroll, ElLoading } from 'element-plus'

declare module 'vue' {
  interface GlobalDirectives {
    vLoading: typeof ElLoading.directive
    vInfiniteScroll: typeof ElInfiniteScroll
  }
}
