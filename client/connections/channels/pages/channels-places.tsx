import { OrgChannelsPage } from "./org-channels-page";

/** The channels in the customize area, each with a page of its own. */
export function CustomizeChannelsRoute() {
  return <OrgChannelsPage view="grid" />;
}

/** The channels among the settings. */
export function LegacyChannelsRoute() {
  return <OrgChannelsPage view="list" />;
}
