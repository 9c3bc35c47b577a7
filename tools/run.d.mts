export function ensureService(): string;
export function ensureGenerated(): void;
export function ensureBuilt(): void;
