import { readdirSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import ts from 'typescript'
import { readFields } from '../peers/kernel/told.ts'
import { services } from '../peers/services.ts'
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
const { config } = ts.readConfigFile('tsconfig.base.json', ts.sys.readFile)
const { options } = ts.parseJsonConfigFileContent({ ...config, files: [] }, ts.sys, process.cwd())
const program = ts.createProgram(files, options)
const checker = program.getTypeChecker()

/** What a name is declared as, wherever it was imported from. */
function symbolOf(node) {
  const named = checker.getSymbolAtLocation(node)
  return named && named.flags & ts.SymbolFlags.Alias ? checker.getAliasedSymbol(named) : named
}

/** What a name stands for; `given` has the arguments for the parameters of the functions around it. */
function meaningOf(node, given) {
  const symbol = symbolOf(node)
  if (given.has(symbol)) return [given.get(symbol)]
  return (symbol?.declarations ?? []).flatMap((declaration) => declaration.initializer ?? [])
}

const combined = (parts) =>
  parts.reduce((wholes, texts) => wholes.flatMap((whole) => texts.map((text) => whole + text)), [''])

/** The texts that a piece of code may give, with "*" for what is only known when it runs. */
function textsOf(node, given = new Map(), depth = 0) {
  if (!node || depth > 8) return ['*']
  const below = (inner) => textsOf(inner, given, depth + 1)
  if (ts.isStringLiteralLike(node)) return [node.text]
  if (ts.isParenthesizedExpression(node) || ts.isAsExpression(node) || ts.isSatisfiesExpression(node))
    return below(node.expression)
  if (ts.isConditionalExpression(node)) return [...below(node.whenTrue), ...below(node.whenFalse)]
  if (ts.isTemplateExpression(node))
    return combined([
      [node.head.text],
      ...node.templateSpans.flatMap(({ expression, literal }) => [below(expression), [literal.text]]),
    ])
  if (ts.isIdentifier(node) || ts.isPropertyAccessExpression(node)) {
    const meanings = meaningOf(node, given)
    if (meanings.length) return meanings.flatMap(below)
  }
  const type = checker.getTypeAtLocation(node)
  const choices = type.isUnion() ? type.types : [type]
  return choices.every((choice) => choice.isStringLiteral()) ? choices.map(({ value }) => value) : ['*']
}

const returned = (body) => {
  if (!body || !ts.isBlock(body)) return body
  return body.statements.find((statement) => ts.isReturnStatement(statement))?.expression
}

/** The address of a request that is put together elsewhere: `post(url, data)`, `{ url, … }`, or a function that gives one. */
function urlOf(request, given, depth = 0) {
  if (!request || depth > 5) return undefined
  if (ts.isParenthesizedExpression(request) || ts.isAsExpression(request))
    return urlOf(request.expression, given, depth + 1)
  if (ts.isConditionalExpression(request))
    return urlOf(request.whenTrue, given, depth + 1) ?? urlOf(request.whenFalse, given, depth + 1)
  if (ts.isObjectLiteralExpression(request)) {
    const url = request.properties.find((property) => property.name?.getText() === 'url')
    return url && { node: url.initializer ?? url.name, given }
  }
  if (ts.isIdentifier(request)) return urlOf(meaningOf(request, given)[0], given, depth + 1)
  if (!ts.isCallExpression(request)) return undefined
  const maker = functionOf(request.expression)
  return maker && urlOf(returned(maker.body), withArguments(maker, request, given), depth + 1)
}

function functionOf(callee) {
  const [declaration] = symbolOf(callee)?.declarations ?? []
  const maker = declaration?.initializer ?? declaration
  return maker && ts.isFunctionLike(maker) && maker.body ? maker : undefined
}

/** What stands for the parameters of a function in one of its calls. */
function withArguments(maker, call, given) {
  const parameters = maker.parameters.map(({ name }) => checker.getSymbolAtLocation(name))
  const sent = call.arguments.map((argument) =>
    ts.isIdentifier(argument) ? (given.get(checker.getSymbolAtLocation(argument)) ?? argument) : argument,
  )
  const known = parameters.flatMap((symbol, place) => (symbol && sent[place] ? [[symbol, sent[place]]] : []))
  return new Map([...given, ...known])
}

/** The address of the service that an api calls: `erpApi`, its `anyCode`, what `erpApi.with(…)` gives, or a parameter for one of these. */
function serviceOf(api, given) {
  if (ts.isPropertyAccessExpression(api) && api.name.text === 'anyCode') return serviceOf(api.expression, given)
  if (ts.isCallExpression(api) && ts.isPropertyAccessExpression(api.expression))
    return serviceOf(api.expression.expression, given)
  const [made] = meaningOf(api, given)
  if (!made) return '*'
  return made.expression?.getText() === 'createApi' ? (services[api.getText()]?.address ?? '*') : serviceOf(made, given)
}

const isOptional = (field) => Boolean(field.flags & ts.SymbolFlags.Optional)
/** These come under one of several names, as the page asks for them. */
const isOfPage = ({ name }) => ['content', 'list', 'total', 'totalElements', 'pageSize'].includes(name)
const isOwn = (declaration) => declaration && !declaration.getSourceFile().fileName.includes('node_modules')

/** The fields that a type counts on and the answer lacks. */
function missingIn(type, answer, name, seen) {
  if (answer.has(everything)) return []
  if (type.isIntersection()) return type.types.flatMap((part) => missingIn(part, answer, name, seen))
  if (type.isUnion()) {
    // it is one of them
    const records = type.types.filter(({ flags }) => flags & ts.TypeFlags.Object)
    const each = records.map((part) => missingIn(part, answer, name, seen))
    return each.toSorted((one, other) => one.length - other.length)[0] ?? []
  }
  if (checker.isArrayType(type) || checker.isTupleType(type))
    return checker.getTypeArguments(type).flatMap((part) => missingIn(part, answer, `${name}[]`, seen))
  if (!(type.flags & ts.TypeFlags.Object) || seen.includes(type)) return []
  return type.getProperties().flatMap((field) => {
    const declaration = field.valueDeclaration ?? field.declarations?.[0]
    if ((declaration && !isOwn(declaration)) || isOptional(field)) return []
    const below = answer.get(field.name)
    if (!below) return isOfPage(field) ? [] : `${name}.${field.name}`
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
    if ((declaration && !isOwn(declaration)) || (isOfPage(field) && !['content', 'list'].includes(field.name)))
      return []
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

const problems = new Set()
const strangers = new Set()
let calls = 0

function compare(place, type, url, details) {
  calls++
  const wrong = wrongForms(type, details)
  if (wrong.length) strangers.add(`${place} ${url}\n    ${[...new Set(wrong)].join(', ')}`)

  const answer = fieldsAt(url.split('?')[0])
  if (!answer) return
  const isWhole = details?.getText().includes('whole: true')
  const name = isWhole ? 'reply' : 'data'
  const missing = missingIn(type, (isWhole ? answer : answer.get('data')) ?? new Map(), name, [])
  if (missing.length) problems.add(`${place} ${url}\n    ${[...new Set(missing)].join(', ')}`)
}

/** The function around a piece of code that has a name by which it is called, with its calls. */
function callsAround(node) {
  let maker = node.parent
  while (maker && !(ts.isFunctionLike(maker) && callsOf.has(symbolOfFunction(maker)))) maker = maker.parent
  return maker && { maker, calls: callsOf.get(symbolOfFunction(maker)) }
}
const symbolOfFunction = (maker) => {
  const named = maker.name ?? (ts.isVariableDeclaration(maker.parent) ? maker.parent.name : undefined)
  return named && checker.getSymbolAtLocation(named)
}

/** The data that a call brings in the end: `Promise<CallResult<Data>>`. */
function dataOf(call) {
  const result = checker.getAwaitedType(checker.getTypeAtLocation(call))
  const done = (result?.types ?? []).find((part) => part.getProperty('data') && !part.getProperty('why'))
  return done && checker.getTypeOfSymbol(done.getProperty('data'))
}

/** A function that only puts the address together and gives back what comes. */
const givesBack = (maker, call) => returned(maker.body) === call

const placeOf = (node) => {
  const file = node.getSourceFile()
  return `${relative('.', file.fileName)}:${file.getLineAndCharacterOfPosition(node.getStart()).line + 1}`
}

function look(node) {
  ts.forEachChild(node, look)
  const isCall = ts.isCallExpression(node) && ts.isPropertyAccessExpression(node.expression)
  const method = isCall && node.expression.name.text
  if (!node.typeArguments || !['get', 'post', 'put', 'del', 'send'].includes(method)) return
  const details = node.arguments[method === 'send' ? 1 : 2]
  const [typeNode] = node.typeArguments
  const type = checker.getTypeFromTypeNode(typeNode)
  const addresses = (given) => {
    const address = method === 'send' ? urlOf(node.arguments[0], given) : { node: node.arguments[0], given }
    const service = serviceOf(node.expression.expression, given)
    return address ? textsOf(address.node, address.given).map((path) => `${service}/${path}`) : []
  }
  const around = callsAround(node)
  const isOpen = around?.maker.typeParameters?.some(({ name }) => typeNode.getText().match(`\\b${name.text}\\b`))
  const own = addresses(new Map())
  if (!isOpen) for (const url of own) compare(placeOf(node), type, url, details)
  if (!around || (!isOpen && !own.some((url) => url.includes('*')))) return
  for (const call of around.calls) {
    const found = isOpen ? givesBack(around.maker, node) && dataOf(call) : type
    const given = withArguments(around.maker, call, new Map())
    const how = (details && given.get(checker.getSymbolAtLocation(details))) ?? details
    if (found) for (const url of addresses(given)) compare(placeOf(call), found, url, how)
  }
}

/** Where the page's own functions are called. */
const callsOf = new Map()
function note(node) {
  ts.forEachChild(node, note)
  if (!ts.isCallExpression(node)) return
  const symbol = symbolOf(node.expression)
  if (symbol) callsOf.set(symbol, [...(callsOf.get(symbol) ?? []), node])
}
const sources = files.map((file) => program.getSourceFile(file))
sources.forEach(note)
sources.forEach(look)

if (problems.size)
  console.log(`${[...problems].join('\n')}\n\nNo real service is known to answer these: make them optional.`)
if (strangers.size)
  console.log(
    `${[...strangers].join('\n')}\n\nsrc/common/replyFields.ts lists the numbers; a call with others says so: { fields: … }.`,
  )
if (!problems.size && !strangers.size) console.log(`${calls} calls expect no more than the real services answer.`)
process.exitCode = problems.size || strangers.size ? 1 : 0
