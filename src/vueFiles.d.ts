/** `main.ts` and `areas.ts` are checked without the whole product behind them: every area checks its own screens. */
declare module '*.vue'
