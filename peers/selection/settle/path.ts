export const path = 'sorvane/selectedFilm'
