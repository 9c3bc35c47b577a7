import type { MiddlewareHandler } from "hono";
import type { ServiceContext } from "../context";
import { isClientOrigin } from "./origins";

const METHODS = "GET, POST, PUT, PATCH, DELETE";

/**
 * Lets the desktop client's pages read answers; they come from an origin of their own and sign in by token.
 * Pages of any other origin get no permission.
 */
export function allowClientOrigins(service: ServiceContext): MiddlewareHandler {
  return async (context, next) => {
    const origin = context.req.header("origin");
    const isAllowed = origin !== undefined && isClientOrigin(service, origin);
    if (context.req.method === "OPTIONS") {
      if (!isAllowed) return new Response(null, { status: 403 });
      const asked = context.req.header("access-control-request-headers") ?? "";
      return new Response(null, {
        status: 204,
        headers: {
          ...allowance(origin),
          "access-control-allow-headers": asked,
          "access-control-max-age": "600",
        },
      });
    }
    await next();
    if (isAllowed) for (const [name, value] of Object.entries(allowance(origin))) context.header(name, value);
  };
}

export function allowance(origin: string): Record<string, string> {
  return {
    "access-control-allow-origin": origin,
    "access-control-allow-methods": METHODS,
    "access-control-expose-headers": "x-request-id, retry-after",
    vary: "Origin",
  };
}
