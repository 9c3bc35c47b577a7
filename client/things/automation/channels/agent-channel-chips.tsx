/*
 * Draws the channels an automation answers in as a row of chips, each with an icon, a name and,
 * where possible, a link. The first few stand in the row itself; the rest go into a popover behind
 * a button that counts them. Both places use the same link and remove button, so a channel behaves
 * alike wherever it lands. Nothing is stored here: removing calls the owner's handler, and the row
 * changes when new channels are passed in.
 */
import type { ExternalChannel } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { Badge } from "@/client/kit/basics/badge";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";

/** The others wait behind a button: a form's row has no room for more. */
const SHOWN = 2;

export interface AgentChannelChipsProps {
  readonly channels: readonly ExternalChannel[];
  /** Without it the channels can only be visited. */
  readonly onRemoveChannel?: (channel: ExternalChannel) => void;
  /**
   * Sets the size of the text, and for "md" also adds space between the lines of the popover; the
   * chips keep their height.
   */
  readonly size?: "sm" | "md" | undefined;
}

/** Channels to answer in, each with its link. Draws chips without an element around them. */
export function AgentChannelChips({ channels, onRemoveChannel, size = "sm" }: AgentChannelChipsProps) {
  // Five channels give two chips and a button "+3"; with two or fewer this is empty and there is
  // no button.
  const further = channels.slice(SHOWN);
  const textClass = size === "md" ? "text-sm" : "text-xs";
  // A fragment, so the chips become direct children of the caller's element, which has to lay them
  // out.
  return (
    <>
      {channels.slice(0, SHOWN).map((channel) => (
        <Badge
          key={keyOf(channel)}
          variant="outline"
          className={cn("h-6 max-w-48 gap-0.5 px-1.5", onRemoveChannel && "pr-0.5")}
        >
          <ChannelLink channel={channel} className={textClass} />
          {onRemoveChannel && <RemoveButton channel={channel} onRemoveChannel={onRemoveChannel} />}
        </Badge>
      ))}
      {further.length > 0 && (
        <Popover>
          <PopoverTrigger
            variant="outline"
            size="xs"
            aria-label={`${further.length} more`}
            analyticsId="playbook-channels-overflow"
            analyticsCategory="playbook-channel"
          >
            +{further.length}
          </PopoverTrigger>
          <PopoverContent align="end" className="w-60 p-1">
            <ul className={cn("flex flex-col", size === "md" && "gap-1")}>
              {further.map((channel) => (
                <li
                  key={keyOf(channel)}
                  className="flex min-h-7 items-center justify-between gap-1 rounded-md px-1.5 hover:bg-accent"
                >
                  <ChannelLink channel={channel} className={textClass} />
                  {onRemoveChannel && <RemoveButton channel={channel} onRemoveChannel={onRemoveChannel} />}
                </li>
              ))}
            </ul>
          </PopoverContent>
        </Popover>
      )}
    </>
  );
}

interface ChannelLinkProps {
  readonly channel: ExternalChannel;
  readonly className: string;
}

function ChannelLink({ channel, className }: ChannelLinkProps) {
  // The full name is also the `title`, because the visible text is cut off when the chip is too
  // narrow.
  const name = formatChannelName(channel);
  const classes = cn("flex min-w-0 items-center gap-1 font-normal", className);
  const content = (
    <>
      <span aria-hidden className="flex shrink-0">
        <ChannelTypeIcon channelType={channel.type} className="size-3" />
      </span>
      <span title={name} className="posthog-sensitive truncate">
        {name}
      </span>
    </>
  );
  // Some channels have no address, and what stands there comes from outside.
  const { href } = checkedLink(channel.origin_url);
  // Without an address that passed the check the channel is still shown, as plain text with the
  // same icon and name.
  if (!href) return <span className={classes}>{content}</span>;
  return (
    <ExternalLink
      unstyled
      href={href}
      analyticsId="playbook-channel-link"
      analyticsCategory="playbook-channel"
      className={cn(classes, "underline-offset-2 hover:underline")}
    >
      {content}
    </ExternalLink>
  );
}

/**
 * The handler is optional for the chips but required here, so the button can only be drawn where a
 * caller has made sure there is one.
 */
interface RemoveButtonProps extends Required<Pick<AgentChannelChipsProps, "onRemoveChannel">> {
  readonly channel: ExternalChannel;
}

function RemoveButton({ channel, onRemoveChannel }: RemoveButtonProps) {
  // The icon says nothing to a screen reader, and several of these stand side by side, so each
  // label names its channel.
  return (
    <IconButton
      label={`Remove ${formatChannelName(channel)}`}
      variant="icon"
      size="iconXs"
      analyticsId="playbook-channel-remove"
      analyticsCategory="playbook-channel"
      className="size-5"
      onClick={() => onRemoveChannel(channel)}
    >
      <Icon name="IconCrossSmall" size={12} />
    </IconButton>
  );
}

/**
 * The type is part of the key, so channels of two types with equal ids stay apart. Within one type
 * an id must occur only once in the list.
 */
function keyOf({ type, origin_id }: ExternalChannel): string {
  return `${type} ${origin_id}`;
}
