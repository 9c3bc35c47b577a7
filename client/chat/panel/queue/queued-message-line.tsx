import { type ComponentProps, useEffect, useRef } from "react";
import type { QueuedMessage } from "@/api/types";
import { isLocalMessageId } from "@/client/chat/store/chat-message";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { QueuedMessageActions } from "./queued-message-actions";
import { QueuedMessageSummary } from "./queued-message-summary";
import { transportDisplay } from "./transport-display";

interface QueuedMessageLineProps extends ComponentProps<typeof QueuedMessageActions> {
  readonly isHighlighted: boolean;
  readonly onSteer: (message: QueuedMessage) => void;
}

export function QueuedMessageLine({ message, isHighlighted, onSteer, ...actions }: QueuedMessageLineProps) {
  const { id, user, invoked_by_user: invokedBy } = message;
  const line = useRef<HTMLLIElement>(null);
  useEffect(() => {
    // Below those of many others, what was just sent here would seem to be gone.
    if (isLocalMessageId(id)) line.current?.scrollIntoView({ block: "nearest" });
  }, [id]);
  return (
    <li
      ref={line}
      data-highlighted={isHighlighted || undefined}
      className="group/queued flex h-8 shrink-0 items-center gap-2 rounded-md pr-1 pl-2 text-secondary-foreground text-xs transition-colors hover:bg-accent data-highlighted:bg-accent"
    >
      <Icon name="IconArrowCornerDownRight" size={14} className="shrink-0 text-icon-stroke" />
      <Sender message={message} />
      <div className="min-w-0 flex-1 text-foreground">
        <QueuedMessageSummary message={message} />
      </div>
      {invokedBy && user && (
        <TruncatedText className="max-w-32 shrink">{`Ran as ${userDisplayName(user)}`}</TruncatedText>
      )}
      {message.response_skipped && <span className="shrink-0">Response skipped</span>}
      {message.can_steer && (
        <Tooltip content="Hand it to Korvel while it works" side="top">
          <Button
            variant="ghost"
            size="xs"
            analyticsId="steer-queued-message"
            analyticsCategory="canvas-chat"
            className="gap-1"
            onClick={() => onSteer(message)}
          >
            <Icon name="IconArrowRight" size={12} />
            Steer
          </Button>
        </Tooltip>
      )}
      <QueuedMessageActions
        message={message}
        menuTriggerClassName="opacity-0 group-hover/queued:opacity-100"
        {...actions}
      />
    </li>
  );
}

/** Who sent a message, and through what when it wasn't this client. */
function Sender({ message }: { readonly message: QueuedMessage }) {
  const { user: viewer } = useSession();
  const sender = message.invoked_by_user ?? message.user ?? viewer;
  const transport = transportDisplay(message.transport_type);
  const avatar = sender && (
    <UserAvatarLabel
      user={sender}
      size="small"
      initialsCount={1}
      showName={false}
      showRole={false}
      showHoverCard={!transport}
      className="size-5"
    />
  );
  if (!transport) return avatar;
  const label = `Sent via ${transport.label}`;
  return (
    <Tooltip content={label} side="top">
      <span role="img" aria-label={label} className="relative flex shrink-0">
        {avatar}
        <Icon
          name={transport.icon}
          size={avatar ? 10 : 14}
          className={cn(avatar && "absolute -right-1 -bottom-0.5 rounded-full bg-background p-px")}
        />
      </span>
    </Tooltip>
  );
}
