import type { ReactNode } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName } from "@/client/kit/forms/channel-types";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Icon } from "@/client/kit/icons/icon";
import type { ListedChannel } from "@/client/things/automation/channels/channel-triggers";
import { ReplyModeFields, type ReplyModeFieldsProps } from "./reply-mode-fields";

interface ChannelTriggerRowProps {
  readonly blueprintId: string;
  readonly channel: ListedChannel;
  readonly isSelected?: boolean;
  /** Stands for a further phrase of the channel above. */
  readonly isContinuation?: boolean;
  /** What the automation answers there, where that can be chosen. */
  readonly replyMode?: Omit<ReplyModeFieldsProps, "channelName"> | undefined;
  readonly onToggleSelection: () => void;
}

/** A channel, or one more of its phrases. A click chooses it or takes it away. */
export function ChannelTriggerRow({
  blueprintId,
  channel,
  isSelected = false,
  isContinuation = false,
  replyMode,
  onToggleSelection,
}: ChannelTriggerRowProps) {
  const name = formatChannelName(channel);
  const usedBy = channel.blueprint && channel.blueprint.id !== blueprintId ? channel.blueprint : null;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: keys have the checkbox.
    <div
      className="flex min-h-9 flex-wrap items-center justify-end gap-x-3 gap-y-1 rounded-md px-2 py-1 hover:bg-accent"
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
          <ChannelName channel={channel} />
        </span>
      )}
      {replyMode && (
        <OwnClicks>
          {isContinuation && <RemovePhraseButton onClick={onToggleSelection} />}
          <ReplyModeFields {...replyMode} channelName={name} />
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

function RemovePhraseButton({ onClick }: { readonly onClick: () => void }) {
  return (
    <IconButton
      label="Remove trigger phrase"
      variant="icon"
      size="iconXs"
      analyticsId="remove-slack-trigger-row"
      analyticsCategory="agents-triggers-dialog"
      onClick={onClick}
    >
      <Icon name="IconCrossLarge" size={12} />
    </IconButton>
  );
}

/** The number sign before a Slack channel's name is its icon: to the eye one is enough. */
function ChannelName({ channel }: { readonly channel: ListedChannel }) {
  const isSlack = channel.type === "slack_channel";
  return (
    <>
      <span aria-hidden className="flex shrink-0 text-icon-stroke">
        {isSlack ? <Icon name="IconHash" size={14} /> : <ChannelTypeIcon channelType={channel.type} />}
      </span>
      <span title={channel.origin_name} className="posthog-sensitive min-w-0 truncate">
        {isSlack && <span className="sr-only">#</span>}
        {isSlack ? channel.origin_name : formatChannelName(channel)}
      </span>
    </>
  );
}

/** Keeps clicks from the row around, those in a list that opens too. */
function OwnClicks({ children }: { readonly children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: it only holds clicks back.
    <span className="flex items-center gap-1" onClick={(event) => event.stopPropagation()}>
      {children}
    </span>
  );
}
