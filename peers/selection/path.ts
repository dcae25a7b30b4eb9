/** What the selection asks of the service has paths of one kind. */
export const path = (name: string) => `sorvane/selectedFilm/${name}`
