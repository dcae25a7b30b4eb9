/** As the framework tells a built page, and in words a page under development. */
const drawing = /#runtime-(0|1|15)$|^(setup function|render function|component update)$/

/** Of an error that a component has caught: something can't be set up or drawn, and leaves a hole in the page. */
export const isDrawingFault = (info: string) => drawing.test(info)
