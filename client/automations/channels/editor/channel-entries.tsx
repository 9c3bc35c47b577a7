/*
 * Draws one channel of the list together with the user's selected entries for it. The same channel
 * can be selected several times, once for each phrase, so the flat list of selections is narrowed
 * to this channel while every entry keeps its position in the full list. Changes are reported with
 * that position, and the parent owns the selection.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Button } from "@/client/kit/buttons/button";
import { isSameChannel } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import type { ListedChannel } from "../channel-triggers";
import type { ChannelSearchListProps } from "./channel-search-list";
import { ChannelTriggerRow } from "./channel-trigger-row";

interface ChannelEntriesProps extends Omit<ChannelSearchListProps, "channelType"> {
  readonly channel: ListedChannel;
}

/** A channel with a row for each of its phrases. Draws a `li`. */
export function ChannelEntries({
  blueprintId,
  channel,
  selectedChannels,
  toggleChannelSelection,
  onAddChannelCustomTriggerWord,
  onUpdateChannelRequireMention,
  onUpdateChannelCustomTriggerWord,
}: ChannelEntriesProps) {
  // Compared with true, so a flag that is absent counts as off.
  const hasPhrases = useFeaturesConfig().features.slack_custom_trigger_words === true;
  // The position is noted before filtering, since the callbacks address the full list. With
  // selections general, random, general, the channel general gets entries with index 0 and 2,
  // drawn at places 0 and 1; a change to its second row must report 2.
  const entries = selectedChannels
    .map((entry, index) => ({ ...entry, index }))
    .filter((entry) => isSameChannel(entry, channel));
  // Holds back the button for another phrase until the last one has more than blanks in it, so
  // empty rows don't pile up. Without entries this is false, and the button stays away from a
  // channel that isn't selected.
  const isLastPhraseSet = Boolean(entries.at(-1)?.custom_trigger_word?.trim());
  const row = { blueprintId, channel, customTriggerWordsEnabled: hasPhrases };

  return (
    <li>
      {entries.length === 0 && (
        <ChannelTriggerRow {...row} onToggleSelection={() => toggleChannelSelection(channel)} />
      )}
      {entries.map(({ index, require_mention = true, custom_trigger_word = null }, place) => (
        <ChannelTriggerRow
          {...row}
          // biome-ignore lint/suspicious/noArrayIndexKey: new entries have nothing else that tells them apart.
          key={place}
          isSelected
          isContinuation={place > 0}
          requireMention={require_mention}
          customTriggerWord={custom_trigger_word}
          onToggleSelection={() => toggleChannelSelection(channel, index)}
          onUpdateRequireMention={(value) => onUpdateChannelRequireMention(index, value)}
          onUpdateCustomTriggerWord={(phrase) => onUpdateChannelCustomTriggerWord(index, phrase)}
        />
      ))}
      {hasPhrases && channel.type === "slack_channel" && isLastPhraseSet && (
        <AddTriggerPhraseButton onClick={() => onAddChannelCustomTriggerWord(channel)} />
      )}
    </li>
  );
}

/**
 * Takes only the click; the caller decides when a further phrase may be added.
 */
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
