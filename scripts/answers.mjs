import { readFileSync, readdirSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import ts from 'typescript'
import { readFields } from '../peers/kernel/told.ts'
import { knownAnswers } from '../peers/told.ts'
import { replyFields } from '../src/common/replyFields.ts'

/*
 * The real services answer what stands in `peers/told.ts`, and the demo studio more. What the page's types expect beyond
 * it has to be optional there: then the compiler asks what happens without it. And what the types call a number or a text
 * has to be made one, for the services send either.
 */
const everything = '*'

const fieldsAt = readFields(knownAnswers)

const files = readdirSync('src', { recursive: true })
  .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  .map((name) => resolve('src', name))
  .filter((file) => /\.(get|post|put|del|send)<|call<|send</.test(readFileSync(file, 'utf8')))
const { config } = ts.readConfigFile('tsconfig.base.json', ts.sys.readFile)
const { options } = ts.parseJsonConfigFileContent({ ...config, files: [] }, ts.sys, process.cwd())
const program = ts.createProgram(files, options)
const checker = program.getTypeChecker()

/** A text of the code, with "*" for what is only known when it runs. */
function textOf(node, depth = 0) {
  if (!node || depth > 5) return '*'
  if (ts.isStringLiteralLike(node)) return node.text
  if (ts.isTemplateExpression(node)) {
    const spans = node.templateSpans.map(({ expression, literal }) => textOf(expression, depth + 1) + literal.text)
    return node.head.text + spans.join('')
  }
  const declaration = ts.isIdentifier(node) && checker.getSymbolAtLocation(node)?.valueDeclaration
  const isKnown = declaration && ts.isVariableDeclaration(declaration) && declaration.initializer
  return isKnown ? textOf(declaration.initializer, depth + 1) : '*'
}

const isOptional = (field) => Boolean(field.flags & ts.SymbolFlags.Optional)
const isOwn = (declaration) => declaration && !declaration.getSourceFile().fileName.includes('node_modules')

/** The fields that a type counts on and the answer lacks. */
function missingIn(type, answer, name, seen) {
  if (answer.has(everything)) return []
  if (type.isUnionOrIntersection()) return type.types.flatMap((part) => missingIn(part, answer, name, seen))
  if (checker.isArrayType(type) || checker.isTupleType(type))
    return checker.getTypeArguments(type).flatMap((part) => missingIn(part, answer, `${name}[]`, seen))
  if (!(type.flags & ts.TypeFlags.Object) || seen.includes(type)) return []
  return type.getProperties().flatMap((field) => {
    const declaration = field.valueDeclaration ?? field.declarations?.[0]
    if ((declaration && !isOwn(declaration)) || isOptional(field)) return []
    const below = answer.get(field.name)
    // what is declared by a list of names is a page's rows, or columns, which may stay empty
    if (!below) return declaration ? `${name}.${field.name}` : []
    return missingIn(checker.getTypeOfSymbol(field), below, `${name}.${field.name}`, [...seen, type])
  })
}

/** Nothing at all, or the empty text that stands for it beside numbers. */
const isBlank = ({ flags, value }) => flags & (ts.TypeFlags.Null | ts.TypeFlags.Undefined) || value === ''

/** Numbers and texts at any depth of a type, as [name, form]; what may be both isn't told. */
function formsIn(type, seen = [], name = '') {
  if (type.isUnionOrIntersection()) {
    const parts = type.types.filter((part) => !isBlank(part))
    if (!parts.length) return []
    const form = [
      ['number', ts.TypeFlags.NumberLike],
      ['text', ts.TypeFlags.StringLike],
    ].find(([, kind]) => parts.every(({ flags }) => flags & kind))
    return form
      ? [[name, form[0]]]
      : parts.flatMap((part) => (part.flags & ts.TypeFlags.Object ? formsIn(part, seen, name) : []))
  }
  if (type.flags & ts.TypeFlags.NumberLike) return [[name, 'number']]
  if (type.flags & ts.TypeFlags.StringLike) return [[name, 'text']]
  if (checker.isArrayType(type) || checker.isTupleType(type))
    return checker.getTypeArguments(type).flatMap((part) => formsIn(part, seen, name))
  if (!(type.flags & ts.TypeFlags.Object) || seen.includes(type)) return []
  return type.getProperties().flatMap((field) => {
    const declaration = field.valueDeclaration ?? field.declarations?.[0]
    const isOfPage = ['total', 'totalElements', 'pageSize'].includes(field.name)
    if ((declaration && !isOwn(declaration)) || isOfPage) return []
    return formsIn(checker.getTypeOfSymbol(field), [...seen, type], field.name)
  })
}

/** What a call's `fields` say. */
function ownForms(details) {
  const fields = details && checker.getTypeAtLocation(details).getProperty('fields')
  const forms = fields ? checker.getTypeOfSymbol(fields).getProperties() : []
  return Object.fromEntries(forms.map((form) => [form.name, checker.getTypeOfSymbol(form).value]))
}

function wrongForms(type, details) {
  const forms = { ...replyFields, ...ownForms(details) }
  return formsIn(type)
    .filter(([name, form]) => name && forms[name] !== 'asSent' && (form === 'number') !== (forms[name] === 'number'))
    .map(([name, form]) => `${name} is a ${form}`)
}

const problems = []
const strangers = []
let calls = 0
function look(node, file) {
  ts.forEachChild(node, (inner) => look(inner, file))
  const isCall = ts.isCallExpression(node) && node.typeArguments && ts.isPropertyAccessExpression(node.expression)
  if (!isCall || !['get', 'post', 'put', 'del'].includes(node.expression.name.text)) return
  calls++
  const [url, , details] = node.arguments
  const [type] = node.typeArguments.map((argument) => checker.getTypeFromTypeNode(argument))
  const { line } = file.getLineAndCharacterOfPosition(node.getStart())
  const place = `${relative('.', file.fileName)}:${line + 1} ${textOf(url)}`
  const wrong = wrongForms(type, details)
  if (wrong.length) strangers.push(`${place}\n    ${[...new Set(wrong)].join(', ')}`)

  const answer = fieldsAt(textOf(url).split('?')[0])
  if (!answer) return
  const isWhole = details?.getText().includes('whole: true')
  const name = isWhole ? 'reply' : 'data'
  const missing = missingIn(type, (isWhole ? answer : answer.get('data')) ?? new Map(), name, [])
  if (missing.length) problems.push(`${place}\n    ${[...new Set(missing)].join(', ')}`)
}
for (const file of files) look(program.getSourceFile(file), program.getSourceFile(file))

if (problems.length)
  console.log(`${problems.join('\n')}\n\nNo real service is known to answer these: make them optional.`)
if (strangers.length)
  console.log(
    `${strangers.join('\n')}\n\nsrc/common/replyFields.ts lists the numbers; a call with others says so: { fields: … }.`,
  )
if (!problems.length && !strangers.length) console.log(`${calls} calls expect no more than the real services answer.`)
process.exitCode = problems.length || strangers.length ? 1 : 0
