import { getIntegrationConnectUrl } from "@/client/connections/model/org-channel-systems";
import { providerChannelTypes } from "@/client/kit/forms/channel-types";

/** Where a system is connected whose channels can start an automation. */
export function getChannelConnectUrl(systemKey: string): string | null {
  return (providerChannelTypes[systemKey] && getIntegrationConnectUrl(systemKey)) ?? null;
}
