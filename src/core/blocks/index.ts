export { codeTable, type CodeOf } from './codeTable'
export { runAction } from './runAction'
export { useLatest } from './useLatest'
export { default as SafeHtml } from './SafeHtml.vue'
