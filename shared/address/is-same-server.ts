/** Whether two addresses lead to the same server in the same way. An unfinished address leads to no server. */
export function isSameServer(one: string, other: string): boolean {
  return one === other || (URL.canParse(one) && URL.canParse(other) && originOf(one) === originOf(other));
}

function originOf(address: string): string {
  return new URL(address).origin;
}
