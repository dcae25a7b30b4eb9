// What tests of the page need to know of the demo's photos, and to let the image server's time pass.
export { advanceTasks } from '../peers/image-server/tasks'
export { orderRow } from '../peers/common/orders/orderRow'
export { mediaOf, photoFigures } from '../peers/common/stages/photoFigures'
export { addDemoPhotos } from '../peers/stages/demoPhotos'
export { demoRounds } from '../peers/stages/seed'
