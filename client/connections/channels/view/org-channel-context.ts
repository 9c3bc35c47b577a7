import { createContext, use } from "react";
import type { OrgChannelStatus } from "@/client/connections/channels/catalogue/org-channel-status";
import type { OrgChannel } from "@/client/connections/channels/catalogue/org-channels";

/** Where a channel is shown: as one of a list, or on a page of its own. */
export type OrgChannelSurface =
  { readonly kind: "card" } | { readonly kind: "page"; readonly connection: OrgChannelStatus };

interface OrgChannelContextValue {
  readonly channel: OrgChannel;
  readonly surface: OrgChannelSurface;
}

export const OrgChannelContext = createContext<OrgChannelContextValue | null>(null);

export function useOrgChannelContext(): OrgChannelContextValue {
  const context = use(OrgChannelContext);
  if (!context) throw new Error("Render organization channels through OrgChannelView");
  return context;
}
