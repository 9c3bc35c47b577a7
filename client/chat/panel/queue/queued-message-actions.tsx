import { type ReactNode, useRef, useState } from "react";
import type { QueuedMessage } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

type MessageCallback = (message: QueuedMessage) => void;

export interface QueuedMessageCallbacks {
  readonly onEdit: MessageCallback;
  readonly onDelete: MessageCallback;
  readonly onInterrupt: MessageCallback;
  readonly onUnsteer: MessageCallback;
  readonly onSkipResponse: MessageCallback;
  readonly onRestoreResponse: MessageCallback;
  readonly onForceSend: MessageCallback;
}

interface SkipResponsesThrough {
  readonly onSelect: () => void;
  /** Whether the pointer or the focus rests on the item. */
  readonly onPreviewChange: (isPreviewed: boolean) => void;
}

interface QueuedMessageActionsProps extends QueuedMessageCallbacks {
  readonly message: QueuedMessage;
  readonly skipResponsesThrough?: SkipResponsesThrough | undefined;
  readonly menuTriggerClassName?: string;
}

const INTERRUPT_TEXT = "Stop what Korvel is doing and send this now";

/** Sends a waiting message at once, or does something else with it. */
export function QueuedMessageActions({ menuTriggerClassName, ...props }: QueuedMessageActionsProps) {
  const { message, skipResponsesThrough, onInterrupt, onForceSend } = props;
  const canSend = Boolean(message.can_force_send || message.can_interrupt);
  return (
    <div className="flex shrink-0 items-center">
      <ActionsMenu
        {...props}
        triggerClassName={menuTriggerClassName}
        skipResponsesThrough={skipResponsesThrough}
      />
      <Tooltip content={sendNowTooltip(message)} side="top">
        <Button
          variant="ghost"
          size="iconXs"
          aria-label="Send now"
          aria-disabled={!canSend}
          analyticsId="force-send-queued-message"
          analyticsCategory="canvas-chat"
          // Disabled it still tells why.
          className="aria-disabled:pointer-events-auto aria-disabled:hover:bg-transparent"
          onClick={() => {
            if (message.can_interrupt) onInterrupt(message);
            else if (message.can_force_send) onForceSend(message);
          }}
        >
          <Icon name="IconArrowUp" size={14} />
        </Button>
      </Tooltip>
    </div>
  );
}

function sendNowTooltip(message: QueuedMessage): string {
  if (message.can_force_send) return "Send now";
  if (message.can_interrupt) return INTERRUPT_TEXT;
  return message.will_run_agent
    ? "This message can't interrupt the current run"
    : "The response to this message will be skipped";
}

interface ActionsMenuProps extends QueuedMessageActionsProps {
  readonly triggerClassName: string | undefined;
}

function ActionsMenu({ message, skipResponsesThrough, triggerClassName, ...on }: ActionsMenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  const mustEdit = useRef(false);
  const hasOthers = Boolean(
    message.can_edit ||
      message.can_interrupt ||
      message.can_unsteer ||
      message.can_skip_response ||
      message.can_restore_response ||
      skipResponsesThrough,
  );
  if (!hasOthers && !message.can_delete) return null;
  const changeOpen = (next: boolean) => {
    setIsOpen(next);
    if (next) mustEdit.current = false;
    if (!next) skipResponsesThrough?.onPreviewChange(false);
  };
  /** The composer takes the focus, which an open menu wouldn't give up. */
  const editOnceClosed = (isStillOpen: boolean) => {
    if (!isStillOpen && mustEdit.current) on.onEdit(message);
  };
  return (
    <DropdownMenu open={isOpen} onOpenChange={changeOpen} onOpenChangeComplete={editOnceClosed}>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label="Message actions"
        analyticsId="queued-message-actions-trigger"
        analyticsCategory="canvas-chat"
        className={cn("focus-visible:opacity-100 data-popup-open:opacity-100", triggerClassName)}
      >
        <Icon name="IconDotGrid1x3Horizontal" size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="end"
        finalFocus={() => !mustEdit.current}
        onKeyDown={({ key }) => {
          // By itself the key would only close an item's tooltip.
          if (key === "Escape") changeOpen(false);
        }}
      >
        {message.can_edit && (
          <Action
            id="edit-queued-message"
            icon="IconPencil"
            hint="Put it back into the composer"
            onSelect={() => {
              mustEdit.current = true;
            }}
          >
            Edit message
          </Action>
        )}
        {message.can_interrupt && (
          <Action
            id="interrupt-at-queued-message"
            icon="IconStop"
            hint={INTERRUPT_TEXT}
            onSelect={() => on.onInterrupt(message)}
          >
            Interrupt here
          </Action>
        )}
        {message.can_unsteer && (
          <Action
            id="unsteer-queued-message"
            icon="IconArrowUndoUp"
            hint="Let it wait until Korvel is done"
            onSelect={() => on.onUnsteer(message)}
          >
            Move back to queue
          </Action>
        )}
        {message.can_skip_response && (
          <Action
            id="skip-queued-message-response"
            icon="IconSkip"
            hint="Add it to the chat without an answer"
            onSelect={() => on.onSkipResponse(message)}
          >
            Skip response
          </Action>
        )}
        {message.can_restore_response && (
          <Action
            id="restore-queued-message-response"
            icon="IconArrowRotateClockwise"
            hint="Let Korvel answer it after all"
            onSelect={() => on.onRestoreResponse(message)}
          >
            Restore response
          </Action>
        )}
        {skipResponsesThrough && (
          <Action
            id="skip-queued-message-responses-through"
            icon="IconSkip"
            hint="Add this and all before it to the chat without answers"
            onSelect={skipResponsesThrough.onSelect}
            onPreviewChange={skipResponsesThrough.onPreviewChange}
          >
            Skip responses through here
          </Action>
        )}
        {hasOthers && message.can_delete && <DropdownMenuSeparator />}
        {message.can_delete && (
          <Action
            id="delete-queued-message"
            icon="IconTrashCan"
            hint="Take it out of the queue"
            isDanger
            onSelect={() => on.onDelete(message)}
          >
            Withdraw message
          </Action>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

interface ActionProps {
  readonly id: string;
  readonly icon: IconName;
  readonly hint: string;
  readonly isDanger?: boolean;
  readonly onSelect: () => void;
  readonly onPreviewChange?: (isPreviewed: boolean) => void;
  readonly children: ReactNode;
}

function Action({ id, icon, hint, isDanger = false, onSelect, onPreviewChange, children }: ActionProps) {
  const preview = onPreviewChange && {
    onPointerEnter: () => onPreviewChange(true),
    onPointerLeave: () => onPreviewChange(false),
    onFocus: () => onPreviewChange(true),
    onBlur: () => onPreviewChange(false),
  };
  return (
    <Tooltip content={hint} side="left">
      <DropdownMenuItem
        variant={isDanger ? "danger" : "default"}
        analyticsId={id}
        analyticsCategory="canvas-chat"
        onSelect={onSelect}
        {...preview}
      >
        <Icon name={icon} />
        {children}
      </DropdownMenuItem>
    </Tooltip>
  );
}
