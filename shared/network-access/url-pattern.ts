/** Scheme, host and path of a pattern; the first and the last may be missing. */
const PATTERN = /^(?:([a-z*]+):\/\/)?([^/]*)(.*)$/;

/**
 * Whether an address fits a pattern in which "*" stands for any text, such as "https://*.example.com/docs/*". A
 * pattern says nothing of the parts that it leaves out.
 */
export function matchesUrlPattern(
  pattern: string,
  { protocol, host, hostname, pathname, search }: URL,
): boolean {
  const [, scheme = "", site = "", path = ""] = PATTERN.exec(pattern.trim().toLowerCase()) ?? [];
  const isSchemeRight = scheme === "" || matchesGlob(scheme, protocol.slice(0, -1));
  const isSiteRight = matchesGlob(site, site.includes(":") ? host : hostname);
  const isPathRight = path === "" || path === "/" || matchesGlob(path, (pathname + search).toLowerCase());
  return isSchemeRight && isSiteRight && isPathRight;
}

/** Looks for the pieces between the stars from left to right: no pattern, however odd, takes long. */
function matchesGlob(glob: string, text: string): boolean {
  const [start = "", ...rest] = glob.split("*");
  const end = rest.pop();
  if (end === undefined) return text === start;
  if (!text.startsWith(start)) return false;
  let position = start.length;
  for (const piece of rest) {
    const found = text.indexOf(piece, position);
    if (found < 0) return false;
    position = found + piece.length;
  }
  return text.length - end.length >= position && text.endsWith(end);
}
