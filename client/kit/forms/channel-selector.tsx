/*
 * Joins the chosen channels, which the parent owns, with a type and a query held here in state,
 * from which `useChannelSearch` gets the channels to offer. Choosing and removing only call back:
 * chips and list change once the parent passes a new `selectedChannels`. The search does the
 * matching, so the list's own filter is off and only chosen channels are left out.
 */
import { useState } from "react";
import type { ExternalChannel, ExternalChannelType } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { SearchableSelectList } from "@/client/kit/overlays/searchable-select-list";
import { ChannelTypeIcon } from "./channel-type-icon";
import { ChannelTypeTab } from "./channel-type-tab";
import { externalChannelTypes, formatChannelName, getChannelTypeNoun, isSameChannel } from "./channel-types";
import { SegmentedControl } from "./segmented-control";
import { type FetchChannelOptions, useChannelSearch } from "./use-channel-search";

export interface ChannelSelectorProps {
  selectedChannels: readonly ExternalChannel[];
  onAddChannel: (channel: ExternalChannel) => void;
  onRemoveChannel: (channel: ExternalChannel) => void;
  /**
   * Gets the type and the trimmed query, which is `undefined` when nothing is typed. A rejection
   * shows as an empty result.
   */
  fetchOptions: FetchChannelOptions;
  /** The type shown first, where it is among the allowed ones. */
  defaultChannelType?: ExternalChannelType | undefined;
  /**
   * The switch offers them in this order, and is left out when there are fewer than two.
   */
  allowedChannelTypes?: readonly ExternalChannelType[] | undefined;
  /** Keeps clicks from the views around, an editor for instance. */
  stopClickPropagation?: boolean | undefined;
  className?: string | undefined;
}

/** Picks channels of outside tools: the chosen ones, a switch between types and a search. Stands in any container. */
export function ChannelSelector({
  selectedChannels,
  onAddChannel,
  onRemoveChannel,
  fetchOptions,
  defaultChannelType = "slack_channel",
  allowedChannelTypes = externalChannelTypes,
  stopClickPropagation = false,
  className,
}: ChannelSelectorProps) {
  // Read on the first render only, so later changes of these props don't move the switch. With
  // `["linear_team"]` allowed and the Slack default, it starts at `linear_team`; an empty list
  // falls back on the default.
  const [type, setType] = useState(
    allowedChannelTypes.includes(defaultChannelType)
      ? defaultChannelType
      : (allowedChannelTypes[0] ?? defaultChannelType),
  );
  const [query, setQuery] = useState("");
  // Trimmed for the search alone: the field keeps " gen" as typed while "gen" is looked up.
  const { channels, isLoading } = useChannelSearch(type, query.trim(), fetchOptions);
  const isSelected = (channel: ExternalChannel) =>
    selectedChannels.some((selected) => isSameChannel(selected, channel));
  const noun = getChannelTypeNoun(type);

  // The list hands back only an id, so the whole channel is looked up among the current results
  // and keeps the type it was found under. An id that is gone or already chosen adds nothing, but
  // the query is cleared in either case.
  const choose = (id: string) => {
    const channel = channels.find(({ origin_id }) => origin_id === id);
    if (channel && !isSelected(channel)) onAddChannel(channel);
    setQuery("");
  };

  // Clears the query so the new type starts with its unfiltered list. Channels of the previous
  // type can stay on show until the new ones arrive, which is why `choose` must not take the type
  // from this state.
  const switchType = (next: ExternalChannelType) => {
    setType(next);
    setQuery("");
  };

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: it only holds clicks back.
    <div
      data-slot="channel-selector"
      className={cn("flex w-full flex-col", className)}
      onClick={stopClickPropagation ? (event) => event.stopPropagation() : undefined}
    >
      {selectedChannels.length > 0 && (
        <ul aria-label="Selected channels" className="flex flex-wrap gap-1 px-2 pt-2">
          {selectedChannels.map((channel) => (
            <li key={`${channel.type} ${channel.origin_id}`} className="flex">
              <ChannelChip channel={channel} onRemove={() => onRemoveChannel(channel)} />
            </li>
          ))}
        </ul>
      )}
      {allowedChannelTypes.length > 1 && (
        <div className="px-2 pt-2">
          <SegmentedControl
            aria-label="Channel type"
            value={type}
            onValueChange={switchType}
            className="w-full"
          >
            {allowedChannelTypes.map((allowed) => (
              <ChannelTypeTab key={allowed} type={allowed} />
            ))}
          </SegmentedControl>
        </div>
      )}
      <SearchableSelectList
        options={channels
          .filter((channel) => !isSelected(channel))
          .map((channel) => ({ value: channel.origin_id, label: formatChannelName(channel) }))}
        inputValue={query}
        onInputValueChange={setQuery}
        selectedValue=""
        onSelectedValueChange={choose}
        isLoading={isLoading}
        shouldFilter={false}
        noResultsLabel={`No ${noun}s found`}
        searchPlaceholder={`Search ${noun}s...`}
      />
    </div>
  );
}

interface ChannelChipProps {
  channel: ExternalChannel;
  onRemove: () => void;
}

/**
 * Long names are cut off in the chip, so the title holds the full one. The button's label repeats
 * the name, which tells the remove buttons of several chips apart.
 */
function ChannelChip({ channel, onRemove }: ChannelChipProps) {
  const name = formatChannelName(channel);
  return (
    <Badge variant="outline" className="h-7 gap-1 bg-accent pr-0.5 pl-2">
      <ChannelTypeIcon channelType={channel.type} className="size-3" />
      <span title={name} className="max-w-28 truncate text-xs">
        {name}
      </span>
      <Button
        variant="ghost"
        size="iconXs"
        analyticsId="channel-selector-remove"
        analyticsCategory="channel-selector"
        aria-label={`Remove ${name}`}
        className="text-icon-stroke hover:text-foreground"
        onClick={onRemove}
      >
        <Icon name="IconCrossLarge" size={12} />
      </Button>
    </Badge>
  );
}
