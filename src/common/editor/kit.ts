// The package's root brings the everyday plug-ins only; the one that cleans what comes in isn't among them.
import 'jodit/esm/plugins/all.js'
import 'jodit/es2021/jodit.min.css'
import './kit.css'

export { Jodit } from 'jodit'
