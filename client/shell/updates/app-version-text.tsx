import { env } from "@/shared/env/page-env";

/** Names the running version. */
export function AppVersionText() {
  return <span className="truncate tabular-nums">Korvel {env.VERSION}</span>;
}
