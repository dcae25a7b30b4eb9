/** Where a lesson is watched. */
export const lessonLink = (courseId: number) => ({ name: 'filmVideoPlan', query: { id: courseId, smallId: '0' } })
