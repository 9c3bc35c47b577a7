/*
 * Lets the user pick what the automation answers in one channel and type the phrase when the
 * choice calls for one. The mode isn't stored here: it is worked out on each render from the
 * props, and a choice goes to the parent through the two callbacks. The parent must pass the new
 * values down again before the list and the phrase field follow. The only state held here serves
 * the focus.
 */
import { useRef, useState } from "react";
import { Input } from "@/client/kit/forms/input";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import {
  type ChannelReplyMode,
  getChannelReplyMode,
} from "@/client/things/automation/channels/channel-triggers";

const LABELS: Readonly<Record<ChannelReplyMode, string>> = {
  mention: "When mentioned",
  all: "Every message",
  custom: "Trigger phrase",
};

export interface ReplyModeFieldsProps {
  readonly channelName: string;
  /** Was added just now, for a phrase that is typed next. */
  readonly isNew?: boolean;
  readonly requireMention: boolean;
  readonly customTriggerWord: string | null;
  readonly customTriggerWordsEnabled: boolean;
  readonly onUpdateRequireMention: (requireMention: boolean) => void;
  /** Null for none. */
  readonly onUpdateCustomTriggerWord: (phrase: string | null) => void;
}

/** What the automation answers in a channel. */
export function ReplyModeFields({
  channelName,
  isNew = false,
  requireMention,
  customTriggerWord: phrase,
  customTriggerWordsEnabled: canHavePhrase,
  onUpdateRequireMention,
  onUpdateCustomTriggerWord,
}: ReplyModeFieldsProps) {
  // Read when the list closes: an empty field then takes the focus, while without a field, or with
  // a filled one, the focus goes where the list sends it by default.
  const phraseField = useRef<HTMLInputElement>(null);
  /** The field may come only after the list has given the focus back to its button, where letters choose again. */
  const [isPhraseChosen, setIsPhraseChosen] = useState(false);
  const mode = getChannelReplyMode({ require_mention: requireMention, custom_trigger_word: phrase });
  const modes: ChannelReplyMode[] = ["mention", "all"];
  // A phrase that is already set keeps its entry even where phrases aren't allowed, so the list
  // can still show it. With the phrase "help" and `canHavePhrase` false there are three entries,
  // the last one disabled.
  if (canHavePhrase || phrase !== null) modes.push("custom");

  const choose = (next: ChannelReplyMode | null) => {
    if (!next || (next === "custom" && !canHavePhrase)) return;
    // `autoFocus` counts when the field mounts, so this is set along with the updates that bring
    // the field in.
    setIsPhraseChosen(next === "custom");
    onUpdateRequireMention(next === "mention");
    // An empty string, unlike null, stands for a phrase still to be typed. Choosing "mention"
    // leaves the phrase alone, so one that the parent still holds comes back here.
    if (next === "custom") onUpdateCustomTriggerWord(phrase ?? "");
    if (next === "all") onUpdateCustomTriggerWord(null);
  };

  return (
    <>
      {mode === "custom" && (
        <Input
          ref={phraseField}
          autoFocus={isNew || isPhraseChosen}
          size="sm"
          placeholder="Trigger phrase"
          aria-label={`Trigger phrase in ${channelName}`}
          autoComplete="off"
          disabled={!canHavePhrase}
          value={phrase ?? ""}
          onChange={({ target }) => onUpdateCustomTriggerWord(target.value)}
          analyticsId="slack-custom-trigger-word-input"
          analyticsCategory="agents-triggers-dialog"
          className="h-6 w-36 px-2"
        />
      )}
      <Select value={mode} onValueChange={choose} items={LABELS}>
        <SelectTrigger
          variant="ghost"
          size="xs"
          chevronSize="xs"
          aria-label={`What Korvel answers in ${channelName}`}
          analyticsId="slack-require-mention-select"
          analyticsCategory="agents-triggers-dialog"
          className="gap-1 text-secondary-foreground"
        >
          <SelectValue />
        </SelectTrigger>
        <SelectContent
          align="end"
          // Who has chosen to answer a phrase types it next.
          finalFocus={() => (phraseField.current?.value === "" ? phraseField.current : true)}
        >
          {modes.map((each) => (
            <SelectItem
              key={each}
              value={each}
              disabled={each === "custom" && !canHavePhrase}
              analyticsId={`slack-trigger-${each}`}
              analyticsCategory="agents-triggers-dialog"
            >
              {LABELS[each]}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </>
  );
}
