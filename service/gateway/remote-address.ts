import type { HttpBindings } from "@hono/node-server";
import type { Context } from "hono";

/** The address of the machine that asks. Unknown for event streams, which share a socket. */
export function remoteAddress({ env }: Context): string | null {
  const { incoming } = (env ?? {}) as Partial<HttpBindings>;
  return incoming?.socket.remoteAddress ?? null;
}
