import type { ExternalChannelType } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import type { Store } from "../store/store";
import { channels, channelTypeNames } from "./channels";
import { isConnected } from "./outside-things";

/** Systems in which people choose something by a list of their own. */
const SYSTEM_NAMES = {
  linear: "Linear",
  github: "GitHub",
  gmail: "Gmail",
  google_drive: "Google Drive",
  google_tasks: "Google Tasks",
  onedrive: "OneDrive",
  outlook_mail: "Outlook",
} as const;

export type ListedSystem = keyof typeof SYSTEM_NAMES;

/** What people can choose in or write to: a system, or its channels, repositories or teams. */
export type OutsidePlace = ListedSystem | ExternalChannelType;

/** Refuses what needs something outside that the organisation hasn't connected. */
export function checkConnected(store: Store, organizationId: string, place: OutsidePlace): void {
  const isOpen = isListed(place)
    ? isConnected(store, organizationId, place)
    : channels(store)
        .list()
        .some(({ organization_id, type }) => organization_id === organizationId && type === place);
  if (isOpen) return;
  const name = isListed(place) ? SYSTEM_NAMES[place] : channelTypeNames[place];
  throw new ServiceError(409, `${name} isn't connected`, { code: "integration_not_connected" });
}

function isListed(place: OutsidePlace): place is ListedSystem {
  return Object.hasOwn(SYSTEM_NAMES, place);
}
