/**
 * The address as it may be logged: values of its query and everything behind "#" are gone, so that no code or token
 * is left. It works on the text alone, because an address that can't be parsed can hold secrets too.
 */
export function redactAddress(address: string): string {
  const [withoutHash = ""] = address.split("#");
  const start = withoutHash.indexOf("?");
  if (start < 0) return withoutHash;
  const names = withoutHash
    .slice(start + 1)
    .split("&")
    .map((part) => (part.includes("=") ? part.replace(/=.*/s, "=") : ""));
  return `${withoutHash.slice(0, start)}?${names.join("&")}`;
}
