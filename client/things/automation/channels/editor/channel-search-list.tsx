/*
 * Searches channels of one type and lists the results together with the chosen channels that the
 * search left out. The typed text goes to useChannelOptions, and its options are merged with the
 * entries by listChannels. ChannelEntries then draws each channel and gets the editing callbacks
 * unchanged. Only the text is state here; the choices belong to the caller.
 */
import { useEffect, useRef, useState } from "react";
import type { ExternalChannelType } from "@/api/types";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { getChannelTypeNoun, isSameChannel } from "@/client/kit/forms/channel-types";
import {
  type ChannelEntry,
  type ListedChannel,
  listChannels,
} from "@/client/things/automation/channels/channel-triggers";
import { useChannelOptions } from "@/client/things/automation/channels/use-channel-options";
import { ChannelEntries } from "./channel-entries";
import { ChannelSearchInput } from "./channel-search-input";

/** Korvel knows their channels only after it was invited. */
const TYPES_BY_INVITATION: readonly string[] = [
  "slack_channel",
  "discord_channel",
  "microsoft_teams_channel",
];

export interface ChannelSearchListProps {
  readonly channelType: ExternalChannelType;
  /** Of the automation's definition: a channel names it when it already answers there. */
  readonly blueprintId: string;
  /** Those of every type. */
  readonly selectedChannels: readonly ChannelEntry[];
  /**
   * With an index it takes away that one entry, without one it toggles the whole channel. Indexes
   * count through selectedChannels, entries of other types included.
   */
  readonly toggleChannelSelection: (channel: ListedChannel, index?: number) => void;
  readonly onAddChannelCustomTriggerWord: (channel: ListedChannel) => void;
  readonly onUpdateChannelRequireMention: (index: number, requireMention: boolean) => void;
  /**
   * A null phrase gives the phrase up, while an empty string stands for one still to be typed.
   */
  readonly onUpdateChannelCustomTriggerWord: (index: number, phrase: string | null) => void;
}

/** Finds channels of one type. Those chosen show what starts the automation there. */
export function ChannelSearchList({ channelType, ...editing }: ChannelSearchListProps) {
  const [search, setSearch] = useState("");
  // While isPending is set, placeholders replace the list, chosen channels included. With
  // isLoading alone the list stays, marked as busy, and only the notice that nothing was found is
  // held back.
  const { options, isPending, isLoading } = useChannelOptions(channelType, search);
  const channels = isPending ? [] : listChannels(options, editing.selectedChannels, channelType, search);
  const noun = getChannelTypeNoun(channelType);
  // The first chosen one in list order. It is an object out of channels itself, so the row below
  // can be recognised by identity.
  const chosen = channels.find((channel) =>
    editing.selectedChannels.some((entry) => isSameChannel(entry, channel)),
  );
  const chosenRow = useRef<HTMLLIElement>(null);
  // Who comes to change what is set up sees it first, however many others there are.
  useEffect(() => {
    // The effect depends on isPending alone, so typing or choosing doesn't by itself move the list
    // under the user's hand. With nothing chosen the ref is null and no scrolling happens.
    if (!isPending) chosenRow.current?.scrollIntoView({ block: "center" });
  }, [isPending]);

  return (
    <div className="flex flex-col gap-3">
      {/* Long lists scroll with the dialog; the search stays at its upper edge. */}
      <div className="sticky -top-5 z-10 -my-2 bg-popover py-2">
        <ChannelSearchInput value={search} onChange={setSearch} channelType={channelType} />
      </div>
      {isPending && <Placeholders />}
      {channels.length === 0 && !isLoading && (
        <ChannelSearchEmpty hasSearchQuery={search.trim() !== ""} itemLabel={noun} />
      )}
      {channels.length > 0 && (
        <ul aria-busy={isLoading} className="-mx-2 flex flex-col">
          {channels.map((channel) => (
            <ChannelEntries
              key={channel.origin_id}
              ref={channel === chosen ? chosenRow : undefined}
              channel={channel}
              {...editing}
            />
          ))}
        </ul>
      )}
      {TYPES_BY_INVITATION.includes(channelType) && (
        <p className="text-secondary-foreground text-xs">
          {`Don't see the ${noun} you're looking for? Make sure to first add Korvel to that ${noun} and then select it here`}
        </p>
      )}
    </div>
  );
}

function Placeholders() {
  return (
    <div role="status" aria-label="Loading" className="flex flex-col gap-1">
      {["first", "second", "third", "fourth", "fifth"].map((row) => (
        <Skeleton key={row} className="h-8" />
      ))}
    </div>
  );
}

interface ChannelSearchEmptyProps {
  /**
   * False for a search of spaces alone, which listChannels treats as no search too.
   */
  readonly hasSearchQuery: boolean;
  /**
   * In the singular, as an "s" is appended: "channel" gives "No channels available".
   */
  readonly itemLabel: string;
}

function ChannelSearchEmpty({ hasSearchQuery, itemLabel }: ChannelSearchEmptyProps) {
  return (
    <p role="status" className="py-8 text-center text-muted-foreground text-sm">
      {hasSearchQuery ? `No ${itemLabel}s match your search` : `No ${itemLabel}s available`}
    </p>
  );
}
