export function ensureService(): Promise<string>;
export function ensureGenerated(): Promise<void>;
export function ensureBuilt(): Promise<void>;
