/** Whether a host with its port fits a pattern such as "example.com", "*.example.com" or "localhost:4600". */
export function matchesHost(pattern: string, host: string): boolean {
  return pattern.startsWith("*.") ? host.endsWith(pattern.slice(1)) : host === pattern;
}
