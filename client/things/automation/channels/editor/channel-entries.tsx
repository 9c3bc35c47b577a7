/*
 * Draws one channel of the search list: a single unchecked row while it isn't chosen, otherwise a
 * row for each of its entries, and for Slack a button that adds a phrase. The entries are picked
 * out of the list of all channels together with their indexes there. Edits go up through the
 * callbacks by that index, and the changed list comes back as a prop. The only state kept here is
 * which row was added last.
 */
import { type Ref, useState } from "react";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Button } from "@/client/kit/buttons/button";
import { isSameChannel } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import type { ChannelEntry, ListedChannel } from "@/client/things/automation/channels/channel-triggers";
import type { ChannelSearchListProps } from "./channel-search-list";
import { ChannelTriggerRow } from "./channel-trigger-row";

/**
 * The type is left out because the channel brings its own.
 */
interface ChannelEntriesProps extends Omit<ChannelSearchListProps, "channelType"> {
  readonly channel: ListedChannel;
  readonly ref?: Ref<HTMLLIElement> | undefined;
}

/** With its place among the entries of all channels. */
type Entry = ChannelEntry & { readonly index: number };

/** A channel with a row for each of its phrases. Draws a `li`. */
export function ChannelEntries({
  ref,
  blueprintId,
  channel,
  selectedChannels,
  toggleChannelSelection,
  onAddChannelCustomTriggerWord,
  onUpdateChannelRequireMention,
  onUpdateChannelCustomTriggerWord,
}: ChannelEntriesProps) {
  // A place among this channel's entries, not an index into the full list. It is undefined until a
  // phrase is added.
  const [newPlace, setNewPlace] = useState<number>();
  const hasPhrases = useFeaturesConfig().features.slack_custom_trigger_words === true;
  // Numbered before filtering, because the callbacks need the index in the full list. With launch,
  // support, support, the support rows have places 0 and 1 but indexes 1 and 2.
  const entries: Entry[] = selectedChannels
    .map((entry, index) => ({ ...entry, index }))
    .filter((entry) => isSameChannel(entry, channel));
  // Spaces alone don't count as a phrase. An entry switched to mentions keeps its phrase, so it
  // still counts as set.
  const isLastPhraseSet = Boolean(entries.at(-1)?.custom_trigger_word?.trim());
  const isSlack = channel.type === "slack_channel";

  const replyModeOf = (
    { index, require_mention = true, custom_trigger_word = null }: Entry,
    place: number,
  ) => ({
    isNew: place === newPlace,
    requireMention: require_mention,
    customTriggerWord: custom_trigger_word,
    customTriggerWordsEnabled: hasPhrases,
    onUpdateRequireMention: (value: boolean) => onUpdateChannelRequireMention(index, value),
    onUpdateCustomTriggerWord: (phrase: string | null) => onUpdateChannelCustomTriggerWord(index, phrase),
  });
  const addPhrase = () => {
    // The new entry goes to the end of the list: with places 0 and 1 taken, it gets place 2, the
    // present length.
    setNewPlace(entries.length);
    onAddChannelCustomTriggerWord(channel);
  };

  return (
    <li ref={ref}>
      {entries.length === 0 && (
        <ChannelTriggerRow
          {...{ blueprintId, channel }}
          onToggleSelection={() => toggleChannelSelection(channel)}
        />
      )}
      {entries.map((entry, place) => (
        <ChannelTriggerRow
          {...{ blueprintId, channel }}
          // biome-ignore lint/suspicious/noArrayIndexKey: new entries have nothing else that tells them apart.
          key={place}
          isSelected
          isContinuation={place > 0}
          replyMode={isSlack ? replyModeOf(entry, place) : undefined}
          onToggleSelection={() => toggleChannelSelection(channel, entry.index)}
        />
      ))}
      {hasPhrases && isSlack && isLastPhraseSet && <AddTriggerPhraseButton onClick={addPhrase} />}
    </li>
  );
}

function AddTriggerPhraseButton({ onClick }: { readonly onClick: () => void }) {
  return (
    <div className="flex justify-end px-2 pb-1">
      <Button
        variant="ghost"
        size="xs"
        analyticsId="add-slack-custom-trigger-word"
        analyticsCategory="agents-triggers-dialog"
        className="gap-1"
        onClick={onClick}
      >
        <Icon name="IconPlusSmall" size={12} />
        Add phrase
      </Button>
    </div>
  );
}
