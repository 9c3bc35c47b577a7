import { useRef } from "react";
import {
  useOrgChannelStatuses,
  useOrgConnectionsStatus,
} from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { OrgChannelView } from "@/client/connections/channels/view/org-channel-view";
import { useRequestedChannel } from "./use-requested-channel";

/** A tint over the card, which has a ground of its own, and a ring around it. */
const HIGHLIGHT_CLASSES = [
  "relative after:pointer-events-none after:absolute after:inset-0 after:rounded-[10px] after:bg-primary/5 after:ring-2 after:ring-primary",
  "after:opacity-0 after:transition-opacity after:duration-300 data-highlighted:after:opacity-100",
].join(" ");

/** The organisation's channels with everything there is to set, one below the other. */
export function OrgChannelList() {
  const list = useRef<HTMLDivElement>(null);
  const isLoaded = useOrgConnectionsStatus().status !== "pending";
  const highlighted = useRequestedChannel(list, isLoaded);
  const channels = useOrgChannelStatuses().filter(({ available }) => available);
  return (
    <div ref={list} className="flex w-full flex-col gap-4">
      {channels.map(({ channel }) => (
        <div
          key={channel.key}
          data-channel-system-key={channel.key}
          data-highlighted={channel.key === highlighted || undefined}
          className={HIGHLIGHT_CLASSES}
        >
          <OrgChannelView channel={channel} surface={{ kind: "card" }} />
        </div>
      ))}
    </div>
  );
}
