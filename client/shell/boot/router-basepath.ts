import { env } from "@/shared/env/page-env";

/** The path that the addresses of a web build begin with. The desktop client's stand behind the hash. */
export function resolveRouterBasepath({ BASE_URL, DESKTOP_ENV } = env): string {
  if (DESKTOP_ENV || BASE_URL === "/") return "/";
  return BASE_URL.replace(/\/$/, "");
}
