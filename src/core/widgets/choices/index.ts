/** Import it as `CheckboxRow`: under its own name it would take the place of the kit's tick boxes in the template. */
export { default as elCheckbox } from './CheckboxRow.vue'
export { default as LabelListSelect, type CaseLabel, type LabelClass } from './LabelListSelect.vue'
