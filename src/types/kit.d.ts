import type { ElInfiniteScroll, ElLoading } from 'element-plus'
import type {} from '../core/directives' // declares the client's own

declare module 'vue' {
  interface GlobalDirectives {
    vLoading: typeof ElLoading.directive
    vInfiniteScroll: typeof ElInfiniteScroll
  }
}
