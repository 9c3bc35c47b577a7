/*
 * Draws the button that sends a message, either alone or with a stop button tucked behind it. The
 * combined control keeps the two interrupt props for itself and passes the rest on unchanged to
 * the plain send button, so sending works alike in both forms. Neither component holds state: the
 * caller's props decide what is enabled, shown and called.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface SendButtonProps {
  /**
   * Gates both buttons: while it is false, neither sending nor interrupting can be clicked.
   */
  readonly canChat: boolean;
  readonly sendButtonClasses?: string | undefined;
  /**
   * Doubles as the accessible name of a button that shows only an icon, so it must make sense when
   * read aloud.
   */
  readonly sendButtonTooltip: string;
  readonly onSend: () => void;
}

export interface SendInterruptControlProps extends SendButtonProps {
  /** An interrupt was asked for and isn't confirmed yet. */
  readonly isInterrupting: boolean;
  /**
   * Can't be called again while isInterrupting is true, since that disables the stop button.
   */
  readonly onInterrupt: () => void;
}

/**
 * Sends the message, or stops the assistant. Most of the stop button waits behind the send button, so that a stray
 * click doesn't end a turn.
 */
export function SendInterruptControl({ isInterrupting, onInterrupt, ...send }: SendInterruptControlProps) {
  // The negative right margin draws the send button over the stop button; hover or focus anywhere
  // in the group turns it into a small gap.
  return (
    <div className="group flex items-center">
      <Tooltip content="Interrupt" side="top">
        <Button
          variant="destructive"
          size="iconXsRounded"
          aria-label="Interrupt"
          disabled={!send.canChat || isInterrupting}
          analyticsId="interrupt-message"
          analyticsCategory="canvas-chat"
          onClick={onInterrupt}
          className={cn(
            "-mr-3 scale-95 opacity-80 transition-all duration-200 ease-out motion-reduce:transition-none",
            "group-focus-within:mr-1 group-focus-within:scale-100 group-focus-within:opacity-100",
            "group-hover:mr-1 group-hover:scale-100 group-hover:opacity-100",
            // A finger can't make it come out.
            "[@media(hover:none)]:mr-1 [@media(hover:none)]:scale-100 [@media(hover:none)]:opacity-100",
            "focus-visible:z-20 disabled:opacity-45",
          )}
        >
          {isInterrupting ? (
            <Icon name="IconLoader" size={12} className="animate-spin motion-reduce:animate-none" />
          ) : (
            <span className="size-2 rounded-[1.5px] bg-white" />
          )}
        </Button>
      </Tooltip>
      <SendButton {...send} />
    </div>
  );
}

export function SendButton({ canChat, sendButtonClasses, sendButtonTooltip, onSend }: SendButtonProps) {
  return (
    <Tooltip content={sendButtonTooltip} side="top">
      <Button
        size="iconXsRounded"
        aria-label={sendButtonTooltip}
        disabled={!canChat}
        analyticsId="send-message"
        analyticsCategory="canvas-chat"
        onClick={onSend}
        className={cn("relative z-10", sendButtonClasses)}
      >
        <Icon name="IconArrowUp" size={14} />
      </Button>
    </Tooltip>
  );
}
