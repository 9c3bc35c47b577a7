/** What went wrong with a request to the host, without how the request travelled. */
export function cleanBridgeErrorMessage(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error);
  return message.replace(/^Error invoking remote method '[^']*': /, "").replace(/^Error: /, "");
}
