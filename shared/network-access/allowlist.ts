/** One line of an organisation's list of addresses that its agents may reach. */
export interface AllowlistEntry {
  /** In lower case, without scheme and path. */
  readonly domain: string;
  /** The line began with "*.": hosts under the domain count too. */
  readonly allowSubdomains: boolean;
  /** Empty where the whole host is meant. */
  readonly pathPrefix: string;
}

const LABEL = "[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?";
const EXPRESSION = new RegExp(`^(?:https://)?(?:\\*\\.)?${LABEL}(?:\\.${LABEL})*(?:/\\S*)?$`, "i");
const ANY_SCHEME = /^[a-z]+:\/\//i;

/** Says why an expression isn't valid; null when it is. */
export function validateAllowlistExpression(expression: string): string | null {
  const text = expression.trim();
  if (text === "") return "Expression cannot be empty";
  if (ANY_SCHEME.test(text) && !text.startsWith("https://")) {
    return "URL must use HTTPS or not specify a scheme";
  }
  return EXPRESSION.test(text) ? null : "Invalid URL format";
}

/** Reads a list with one expression a line. */
export function parseAllowlist(text: string | null | undefined): AllowlistEntry[] {
  const lines = (text ?? "").split(/\r?\n/).map((line) => line.trim().toLowerCase());
  return lines.filter(Boolean).map(parseLine);
}

function parseLine(line: string): AllowlistEntry {
  const [, wildcard, domain = "", path = ""] = /^(?:https?:\/\/)?(\*\.)?([^/]*)(.*)$/.exec(line) ?? [];
  return { domain, allowSubdomains: wildcard !== undefined, pathPrefix: path === "/" ? "" : path };
}

/** Whether the list lets an address through. Those of `ownHosts` always pass. */
export function isUrlAllowed(
  address: string,
  entries: readonly AllowlistEntry[],
  ownHosts: readonly string[] = [],
): boolean {
  if (!URL.canParse(address)) return false;
  const { hostname, pathname } = new URL(address);
  if (ownHosts.includes(hostname)) return true;
  return entries.some(({ domain, allowSubdomains, pathPrefix }) => {
    const isHost = hostname === domain || (allowSubdomains && hostname.endsWith(`.${domain}`));
    return isHost && pathname.toLowerCase().startsWith(pathPrefix);
  });
}
