export function ensureService(): string;
