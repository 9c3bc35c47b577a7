/** The page of an address, whatever is searched on it. Routes of lists end with a slash, which their addresses don't have. */
export function pagePath(address = ""): string {
  return address.replace(/\?.*/, "").replace(/\/$/, "");
}
