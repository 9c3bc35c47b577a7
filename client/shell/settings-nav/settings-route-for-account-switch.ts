const PAGE = /^\/settings\/[^/]+\/[^/]+/;

/** The same settings page for another workspace, which has no such member or secret: their lists instead. */
export function settingsRouteForAccountSwitch(path: string): string {
  if (path.startsWith("/users/")) return "/settings/org/members";
  return PAGE.exec(path)?.[0] ?? path;
}
