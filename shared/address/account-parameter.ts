/** Names the account that a link is meant for, by its user's id: "/m/memo_1?account=user_1". */
export const ACCOUNT_PARAMETER = "account";

/** Takes the account out of a route; the rest of the route stays as it was written. */
export function splitAccountRoute(route: string): { route: string; userId: string | null } {
  const [, path = "", search = "", hash = ""] = /^([^?#]*)\??([^#]*)(.*)$/s.exec(route) ?? [];
  const parts = search.split("&").filter((part) => part !== "");
  const isAccount = (part: string) => part.startsWith(`${ACCOUNT_PARAMETER}=`);
  const userId = new URLSearchParams(parts.find(isAccount)).get(ACCOUNT_PARAMETER);
  const rest = parts.filter((part) => !isAccount(part)).join("&");
  return { route: path + (rest && `?${rest}`) + hash, userId: userId || null };
}
