export { default as CaseLabelDialog, type CaseLabel, type LabelClass } from './CaseLabelDialog.vue'
