import type { DesktopAction, DesktopState } from "@/shared/local-service/desktop-control";
import type { Store } from "../store/store";
import { desktopClients } from "./desktop-clients";

/** A client that has gone answers nothing, and the page shouldn't wait for it. */
const PATIENCE_MS = 1000;

/** The state of the desktop client that started last, after an action if one is given; undefined without one. */
export async function askDesktop(store: Store, action?: DesktopAction): Promise<DesktopState | undefined> {
  const address = desktopClients(store).list().at(-1)?.control_url;
  if (!address) return undefined;
  try {
    const answer = await fetch(address, {
      signal: AbortSignal.timeout(PATIENCE_MS),
      ...(action && {
        method: "POST",
        headers: { "content-type": "application/json" },
        body: JSON.stringify(action),
      }),
    });
    return answer.ok ? ((await answer.json()) as DesktopState) : undefined;
  } catch {
    // It isn't running any more.
    return undefined;
  }
}
