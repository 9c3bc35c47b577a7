import { providerChannelTypes } from "@/client/kit/forms/channel-types";
import { getIntegrationConnectUrl } from "@/client/things/connection/org-channel-systems";

/** Where a system is connected whose channels can start an automation. */
export function getChannelConnectUrl(systemKey: string): string | null {
  return (providerChannelTypes[systemKey] && getIntegrationConnectUrl(systemKey)) ?? null;
}
