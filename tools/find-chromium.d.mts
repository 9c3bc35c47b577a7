/**
 * Types the browser lookups for TypeScript callers: undefined means none was found.
 */
export function findChromium(environment?: NodeJS.ProcessEnv): string | undefined;
export function findTestChromium(environment?: NodeJS.ProcessEnv): string | undefined;
