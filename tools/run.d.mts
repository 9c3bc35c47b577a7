/**
 * Gives TypeScript callers the types of some exports of `run.mjs`.
 */
export const serviceFile: string;
export function ensureService(): Promise<void>;
export function ensureGenerated(): Promise<void>;
export function ensureBuilt(): Promise<void>;
