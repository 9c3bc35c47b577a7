import type { SystemInfo } from "@/host/platform/platform";
import { env } from "@/shared/env/host-env";
import { clientInfoHeader } from "@/shared/service-client/client-info";

export interface ClientInfoOptions {
  readonly sessionId?: string;
  /** Tells the service that this desktop takes Computer Use requests. */
  readonly computerUse?: boolean;
}

/** How the host describes itself with every service request. */
export function buildClientInfoHeaders(system: SystemInfo, options: ClientInfoOptions = {}) {
  return {
    ...clientInfoHeader({
      version: env.VERSION,
      platform: "desktop",
      os: system.name,
      os_version: system.release,
      capabilities: options.computerUse ? "computer_use" : undefined,
      session_id: options.sessionId,
    }),
    "User-Agent": env.USER_AGENT,
  };
}
