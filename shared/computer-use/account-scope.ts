/** Names the account that a request to work the desktop belongs to: the client compares it with its own. */
export function accountScopeOf(userId: string): string {
  return `user:${userId}`;
}
