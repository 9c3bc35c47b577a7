import type { ReactNode } from "react";
import { useKeptFocus } from "@/client/connections/detail-page/use-kept-focus";
import { OrgChannelCard } from "./card/org-channel-card";
import type { ChannelAction, ChannelInstallation } from "./channel-state";
import { useOrgChannelContext } from "./org-channel-context";
import { OrgChannelPage } from "./page/org-channel-page";

export interface OrgChannelLayoutProps {
  readonly action: ChannelAction | null;
  readonly installations: readonly ChannelInstallation[];
  /** What the organisation decides about the channel; nothing while there is nothing to decide. */
  readonly settings?: ReactNode;
  /** A line under the settings. */
  readonly footnote?: ReactNode;
}

/** Draws what a provider's section says of its channel. */
export function OrgChannelLayout(props: OrgChannelLayoutProps) {
  const { surface } = useOrgChannelContext();
  const focus = useKeptFocus();
  return (
    <div {...focus} className="contents">
      {surface.kind === "card" ? (
        <OrgChannelCard {...props} />
      ) : (
        <OrgChannelPage {...props} status={surface.connection} />
      )}
    </div>
  );
}
