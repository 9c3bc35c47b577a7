import type { ConnectFlow, CurrentUser } from "@/api/types";
import { USER_KEY } from "@/client/core/storage/keys";
import { getStorageItem } from "@/client/core/storage/page-storage";
import { env } from "@/shared/env/page-env";

/** Where the road of a connect ends: in the desktop client, or on a page of the browser. */
export const connectFlow: ConnectFlow = env.DESKTOP_ENV ? "app" : "web";

/** Where other tools find what the user knows in Korvel. */
export const appMcpServerUrl = `${env.KORVEL_SERVER_BASE_URL}/mcp`;

/**
 * Where connecting one of the service's own integrations begins. It opens outside the client. The user in it only spares
 * people a question: the page there asks for a sign-in.
 */
export function buildIntegrationConnectUrl(
  integration: string,
  options: Readonly<Record<string, string>> = {},
): string {
  const query = new URLSearchParams(options);
  query.append("flow", connectFlow);
  const userId = getStorageItem<CurrentUser>({ key: USER_KEY })?.id;
  if (userId) query.append("user_id", userId);
  return `${env.KORVEL_SERVER_BASE_URL}/integrations/${integration}/connect?${query}`;
}
