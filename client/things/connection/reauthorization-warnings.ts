/** A connection that has lost its access and has to be connected again. */
export interface ReauthorizationWarning {
  readonly name: string;
  readonly description?: string | null;
}

/** What a badge that counts the warnings says when it is pointed at, one line a connection. */
export function describeReauthorizationWarnings(warnings: readonly ReauthorizationWarning[]): string {
  const lines = warnings.map(({ name, description }) => (description ? `${name}: ${description}` : name));
  return ["Needs reconnecting", ...lines].join("\n");
}
