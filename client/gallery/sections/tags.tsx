/*
 * Shows the inputs for tags, for several choices and for channels, each inside a small wrapper
 * that holds its state. The inputs are controlled: the wrapper passes the current values down and
 * stores what the change callbacks report. Every wrapper used has a state of its own, so specimens
 * side by side don't influence each other. `Domains` and `Choices` also keep the typed text, apart
 * from the chosen values.
 */
import { useState } from "react";
import type { ExternalChannel } from "@/api/types";
import { fetchChannelOptions } from "@/client/editor/canvas-editor/option-lists";
import { Specimen } from "@/client/gallery/specimen";
import { ChannelSelector } from "@/client/kit/forms/channel-selector";
import { isSameChannel, summarizeChannels } from "@/client/kit/forms/channel-types";
import { MultiSelect, type MultiSelectItem, type MultiSelectProps } from "@/client/kit/forms/multi-select";
import { TagsInput, type TagsInputProps } from "@/client/kit/forms/tags-input";
import { Icon } from "@/client/kit/icons/icon";
import {
  AgentChannelChips,
  type AgentChannelChipsProps,
} from "@/client/things/automation/channels/agent-channel-chips";
import { AgentChannelSelector } from "@/client/things/automation/channels/agent-channel-selector";

function Tags() {
  return (
    <>
      <Specimen
        title="Tags"
        note="Enter adds, Backspace removes, the arrow keys walk through the tags, Escape goes to the last one and back."
        className="items-start"
      >
        <div className="w-96">
          <Domains initial={["northwind.example", "halden.example"]} />
        </div>
        <div className="w-72">
          <Domains initial={["one.example", "two.example"]} size="sm" maxItems={3} minItems={1} />
        </div>
        <div className="w-72">
          <Domains initial={["fixed.example"]} disabled />
        </div>
      </Specimen>
      <Specimen title="Several choices" note="The second list has 5,000 entries." className="items-start">
        <div className="w-96">
          <Choices items={topics} allowCreate />
        </div>
        <div className="w-72">
          <Choices items={numbers} size="sm" singleLine />
        </div>
        <div className="w-72">
          <Choices items={[]} isLoading placeholder="Loading…" />
        </div>
      </Specimen>
      <Specimen
        title="Channels"
        note="Searches the service: sign in there first. Discord and Teams have no channels."
      >
        <Channels />
      </Specimen>
      <Specimen title="Channels in a form">
        <PickedChannels />
        <PickedChannels size="md" />
      </Specimen>
    </>
  );
}

/**
 * Keeps plain strings and turns them into value and label pairs for `TagsInput`, whose change
 * callback goes straight to the setter. The extra props are spread first, so a specimen can set
 * size or limits but can't replace the value, the handlers or the check. `onValidate` answers null
 * for a text that may stay and a message otherwise: "halden.example" passes, "halden" does not.
 */
function Domains({ initial, ...props }: { initial: string[] } & Partial<TagsInputProps>) {
  const [domains, setDomains] = useState(initial);
  const [text, setText] = useState("");
  return (
    <TagsInput
      {...props}
      value={domains.map((domain) => ({ value: domain, label: domain }))}
      onValueChange={setDomains}
      inputValue={text}
      setInputValue={setText}
      placeholder="Add a domain"
      allowsNewTags
      onValidate={(domain) => (domain.includes(".") ? null : "A domain has at least one dot.")}
    />
  );
}

/**
 * "Pricing" has no description, so the list also shows an entry of a single line among those with
 * two.
 */
const topics: MultiSelectItem[] = [
  { value: "beta", label: "Beta", description: "Forty teams until March", icon: <Icon name="IconStar" /> },
  { value: "hiring", label: "Hiring", description: "Open positions", icon: <Icon name="IconPeopleAdd" /> },
  { value: "pricing", label: "Pricing", icon: <Icon name="IconAiTokens" /> },
  {
    value: "support",
    label: "Support",
    description: "Who answers on weekends",
    icon: <Icon name="IconBubbles" />,
  },
];
/**
 * Computed, so that the list is the same on every load. Index 0 gives "Customer 1" with "Account
 * 0", index 1 gives "Account 7919", and index 2 gives 15838 % 10000, so "Account 5838". 7919
 * shares no factor with 10,000, so no account number comes twice.
 */
const numbers: MultiSelectItem[] = Array.from({ length: 5000 }, (_, index) => ({
  value: `n${index}`,
  label: `Customer ${index + 1}`,
  description: `Account ${(index * 7919) % 10_000}`,
}));

function Choices({ items, ...props }: { items: MultiSelectItem[] } & Partial<MultiSelectProps>) {
  // The first two entries start out chosen: "beta" and "hiring" for the topics, nothing for the
  // empty list that is loading. React takes this value on the first render only, so later changes
  // of `items` don't reset the choice.
  const [chosen, setChosen] = useState(items.slice(0, 2).map((item) => item.value));
  const [search, setSearch] = useState("");
  // Only values are kept in the state, and their labels are looked up here. A value that isn't
  // among the items, as one created by hand can be, has no entry in the map and is shown as its
  // own label.
  const labels = new Map(items.map((item) => [item.value, item.label]));
  return (
    <MultiSelect
      {...props}
      items={items}
      selectedValues={chosen.map((value) => ({ value, label: labels.get(value) ?? value }))}
      onSelectedValuesChange={setChosen}
      searchValue={search}
      onSearchValueChange={setSearch}
    />
  );
}

/**
 * The summary line and the selector read the same list, so the text follows each change. Adding
 * appends to the list of the current render; removing leaves it to `isSameChannel` to say which
 * entries are meant. A search without a query is passed on as an empty string.
 */
function Channels() {
  const [channels, setChannels] = useState<ExternalChannel[]>([]);
  return (
    <div className="grid w-full gap-3">
      <p className="text-secondary-foreground text-sm">{summarizeChannels(channels)}</p>
      <div className="w-full max-w-80 rounded-lg bg-popover shadow-popover">
        <ChannelSelector
          selectedChannels={channels}
          onAddChannel={(channel) => setChannels([...channels, channel])}
          onRemoveChannel={(channel) =>
            setChannels(channels.filter((other) => !isSameChannel(other, channel)))
          }
          fetchOptions={(type, query = "") => fetchChannelOptions(type, query)}
        />
      </div>
    </div>
  );
}

/**
 * Two controls share one list: the chips show and remove channels, the selector adds them and is
 * told which are chosen already. `size` reaches the chips only; without it they use their own
 * default.
 */
function PickedChannels({ size }: Pick<AgentChannelChipsProps, "size">) {
  const [channels, setChannels] = useState<ExternalChannel[]>([]);
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      <AgentChannelChips
        size={size}
        channels={channels}
        onRemoveChannel={(channel) => setChannels(channels.filter((other) => !isSameChannel(other, channel)))}
      />
      <AgentChannelSelector
        selectedChannels={channels}
        onAddChannel={(channel) => setChannels([...channels, channel])}
      />
    </div>
  );
}

export default { title: "Tags, choices and channels", order: 5, view: Tags };
