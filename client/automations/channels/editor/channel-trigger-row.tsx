/*
 * Draws a channel as a clickable line, or a further phrase of it as a line without checkbox and
 * name. The line, its checkbox and the button that removes a phrase share one toggle callback, so
 * controls inside the line must keep their clicks to themselves. Reply settings appear only for a
 * selected Slack channel whose caller passes both update callbacks. Nothing is held here:
 * selection, phrase and mention rule come in as props.
 */
import type { ReactNode } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName } from "@/client/kit/forms/channel-types";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Icon } from "@/client/kit/icons/icon";
import type { ListedChannel } from "../channel-triggers";
import { ReplyModeFields, type ReplyModeFieldsProps } from "./reply-mode-fields";

/**
 * The reply settings are optional as a group, because a channel that isn't selected is drawn with
 * none of them. The channel's name is left out since the row works it out itself.
 */
interface ChannelTriggerRowProps extends Partial<Omit<ReplyModeFieldsProps, "channelName">> {
  readonly blueprintId: string;
  readonly channel: ListedChannel;
  /**
   * Left out, it counts as false, as for a channel without entries.
   */
  readonly isSelected?: boolean;
  /** Stands for a further phrase of the channel above. */
  readonly isContinuation?: boolean;
  /**
   * Only passed on to the reply fields; the row itself looks the same either way.
   */
  readonly customTriggerWordsEnabled: boolean;
  /**
   * For a continuation this takes away that one phrase, so the caller binds it to the entry's
   * position and not just to the channel.
   */
  readonly onToggleSelection: () => void;
}

/** A channel, or one more of its phrases. A click chooses it or takes it away. */
export function ChannelTriggerRow({
  blueprintId,
  channel,
  isSelected = false,
  isContinuation = false,
  requireMention = true,
  customTriggerWord = null,
  customTriggerWordsEnabled,
  onToggleSelection,
  onUpdateRequireMention,
  onUpdateCustomTriggerWord,
}: ChannelTriggerRowProps) {
  const name = formatChannelName(channel);
  // Set only when the channel belongs to another automation than the one being edited. A channel
  // used by this very automation, or by none, gets no note.
  const usedBy = channel.blueprint && channel.blueprint.id !== blueprintId ? channel.blueprint : null;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: keys have the checkbox.
    <div
      className={cn(
        "flex min-h-9 flex-wrap items-center justify-end gap-x-3 gap-y-1 rounded-md px-2 py-1",
        "hover:bg-accent",
      )}
      onClick={onToggleSelection}
    >
      {!isContinuation && (
        <span className="flex min-w-32 flex-1 items-center gap-2 text-sm">
          <OwnClicks>
            <Checkbox
              checked={isSelected}
              aria-label={name}
              analyticsId="channel-selection-agent-triggers-dialog"
              analyticsCategory="agents-triggers-dialog"
              onCheckedChange={onToggleSelection}
            />
          </OwnClicks>
          <ChannelSign channel={channel} />
          <span title={name} className="posthog-sensitive min-w-0 truncate">
            {name}
          </span>
        </span>
      )}
      {channel.type === "slack_channel" &&
        isSelected &&
        onUpdateRequireMention &&
        onUpdateCustomTriggerWord && (
          <OwnClicks>
            <ReplyModeFields
              {...{ requireMention, customTriggerWord, customTriggerWordsEnabled }}
              {...{ onUpdateRequireMention, onUpdateCustomTriggerWord }}
              channelName={name}
            />
            {isContinuation && (
              <IconButton
                label="Remove trigger phrase"
                variant="icon"
                size="iconXs"
                analyticsId="remove-slack-trigger-row"
                analyticsCategory="agents-triggers-dialog"
                onClick={onToggleSelection}
              >
                <Icon name="IconCrossLarge" size={12} />
              </IconButton>
            )}
          </OwnClicks>
        )}
      {usedBy && !isContinuation && (
        <span className="min-w-0 truncate text-secondary-foreground text-xs">
          {`Used in "${usedBy.name}" automation`}
        </span>
      )}
    </div>
  );
}

/** Names already begin with the sign of a Slack channel's tool. */
function ChannelSign({ channel }: { readonly channel: ListedChannel }) {
  // Slack channels get a plain hash in place of the tool's icon. The other icon is hidden from
  // screen readers, as the name beside it already tells the tool.
  if (channel.type === "slack_channel") return <Icon name="IconHash" className="shrink-0 text-icon-stroke" />;
  return (
    <span aria-hidden className="flex shrink-0">
      <ChannelTypeIcon channelType={channel.type} />
    </span>
  );
}

/** Keeps clicks from the row around, those in a list that opens too. */
function OwnClicks({ children }: { readonly children: ReactNode }) {
  // Without this a click on the checkbox would toggle twice, once through the checkbox and once
  // through the row, and end where it began. React passes events up the component tree and not the
  // page's, so clicks in a popup drawn elsewhere on the page would reach the row as well.
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: it only holds clicks back.
    <span className="flex items-center gap-1" onClick={(event) => event.stopPropagation()}>
      {children}
    </span>
  );
}
