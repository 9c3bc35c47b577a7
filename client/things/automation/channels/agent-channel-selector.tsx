/*
 * Lets somebody pick channels from a popover, one type at a time. The chosen type and the search
 * text are kept here and passed to `useChannelOptions`, whose options are turned into channels and
 * cleared of those already selected. A pick goes to the owner through `onAddChannel`; the owner
 * then passes a longer selection back, which takes the channel off the list. The switch between
 * types appears only where there is a choice.
 */
import { useState } from "react";
import type { ExternalChannel, ExternalChannelType } from "@/api/types";
import { ChannelTypeTab } from "@/client/kit/forms/channel-type-tab";
import {
  externalChannelTypes,
  formatChannelName,
  getChannelTypeNoun,
  isSameChannel,
} from "@/client/kit/forms/channel-types";
import { SegmentedControl } from "@/client/kit/forms/segmented-control";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { SearchableSelectList } from "@/client/kit/overlays/searchable-select-list";
import { originOf } from "./channel-triggers";
import { useChannelOptions } from "./use-channel-options";

interface AgentChannelSelectorProps {
  /**
   * Used only to leave these out of the offer; the component doesn't show them.
   */
  readonly selectedChannels: readonly ExternalChannel[];
  readonly onAddChannel: (channel: ExternalChannel) => void;
  readonly disabled?: boolean;
  /** The type shown first, where it is among the allowed ones. */
  readonly defaultChannelType?: ExternalChannelType;
  /**
   * When left out, every known type is allowed.
   */
  readonly allowedChannelTypes?: readonly ExternalChannelType[];
  readonly label?: string;
}

/** A button that offers channels to answer in. It stays open, for several in a row. */
export function AgentChannelSelector({
  disabled = false,
  label = "Add trigger",
  ...choices
}: AgentChannelSelectorProps) {
  // `ChannelChoices` holds the state and is drawn inside the popover's content, so the button
  // itself needs none.
  return (
    <Popover>
      <PopoverTrigger
        variant="outline"
        size="xs"
        disabled={disabled}
        analyticsId="add-channel-popover-trigger"
        analyticsCategory="agents"
        className="gap-1"
      >
        <Icon name="IconPlusSmall" size={12} />
        {label}
      </PopoverTrigger>
      <PopoverContent align="start" className="w-80 p-0">
        <ChannelChoices {...choices} />
      </PopoverContent>
    </Popover>
  );
}

/** Lives as long as the popover is open: each time the search begins anew. */
function ChannelChoices({
  selectedChannels,
  onAddChannel,
  defaultChannelType = "slack_channel",
  allowedChannelTypes = externalChannelTypes,
}: Omit<AgentChannelSelectorProps, "disabled" | "label">) {
  // The default counts only when the popover opens; a later change of the prop doesn't move a
  // choice already made.
  const [chosenType, setChosenType] = useState(defaultChannelType);
  // Worked out anew on each drawing, so the type shown is an allowed one even if the allowed types
  // change. With only "github_repo" allowed, the default "slack_channel" gives way to
  // "github_repo"; with an empty list the chosen type stays.
  const type = allowedChannelTypes.includes(chosenType) ? chosenType : (allowedChannelTypes[0] ?? chosenType);
  const [search, setSearch] = useState("");
  // The search text is handled here, which is why the list below has its own filter turned off: it
  // would otherwise filter the results a second time.
  const { options, isLoading } = useChannelOptions(type, search);
  const noun = getChannelTypeNoun(type);
  // Compared by `isSameChannel`, as the selected ones come from the owner and are other objects
  // than those made here.
  const offered = options
    .map(originOf)
    .filter((channel) => !selectedChannels.some((selected) => isSameChannel(selected, channel)));

  const choose = (id: string) => {
    // The list hands back only an id, so the channel is looked up among those on offer. An id that
    // is no longer there adds nothing. The search is cleared either way, ready for the next pick.
    const channel = offered.find(({ origin_id }) => origin_id === id);
    if (channel) onAddChannel(channel);
    setSearch("");
  };

  return (
    <>
      <ChannelTypeSwitcher
        selectedChannelType={type}
        allowedChannelTypes={allowedChannelTypes}
        onChannelTypeChange={(next) => {
          // The search text was meant for the former type, so it goes together with it.
          setChosenType(next);
          setSearch("");
        }}
      />
      <SearchableSelectList
        options={offered.map((channel) => ({ value: channel.origin_id, label: formatChannelName(channel) }))}
        inputValue={search}
        onInputValueChange={setSearch}
        selectedValue=""
        onSelectedValueChange={choose}
        isLoading={isLoading}
        shouldFilter={false}
        searchPlaceholder={`Search ${noun}s...`}
        noResultsLabel={
          <>
            {`No ${noun}s found `}
            {type === "slack_channel" && (
              <span className="mt-1 block px-4 text-xs">
                Don't see the channel you're looking for? Make sure to first add Korvel to that channel and
                then select it here
              </span>
            )}
          </>
        }
      />
    </>
  );
}

interface ChannelTypeSwitcherProps {
  readonly selectedChannelType: ExternalChannelType;
  readonly onChannelTypeChange: (type: ExternalChannelType) => void;
  readonly allowedChannelTypes: readonly ExternalChannelType[];
}

function ChannelTypeSwitcher({
  selectedChannelType,
  onChannelTypeChange,
  allowedChannelTypes,
}: ChannelTypeSwitcherProps) {
  // With one type or none there is nothing to switch between, and the list stands alone.
  if (allowedChannelTypes.length < 2) return null;
  return (
    <div className="border-border border-b p-2">
      <SegmentedControl
        aria-label="Channel type"
        value={selectedChannelType}
        onValueChange={onChannelTypeChange}
        className="w-full"
      >
        {allowedChannelTypes.map((type) => (
          <ChannelTypeTab key={type} id={`popover-channel-type-${type}`} type={type} />
        ))}
      </SegmentedControl>
    </div>
  );
}
