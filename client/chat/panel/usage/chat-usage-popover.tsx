import type { RefObject } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent } from "@/client/kit/overlays/popover";

interface ChatUsagePopoverProps {
  readonly chatId: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** What the popover stands above. */
  readonly anchorRef: RefObject<HTMLElement | null>;
  /** Takes the focus when the popover closes. */
  readonly returnFocusRef: RefObject<HTMLElement | null>;
}

/** The credits that a chat has used. */
export function ChatUsagePopover({
  chatId,
  open,
  onOpenChange,
  anchorRef,
  returnFocusRef,
}: ChatUsagePopoverProps) {
  return (
    <Popover
      open={open}
      onOpenChange={(next, { reason }) => {
        if (reason !== "focus-out") onOpenChange(next);
      }}
    >
      <PopoverContent
        anchor={anchorRef}
        side="top"
        sideOffset={8}
        positionMethod="fixed"
        finalFocus={returnFocusRef}
        aria-label="Credit usage"
        className="w-(--anchor-width) max-w-[calc(100vw-2rem)] p-3"
      >
        <header className="flex items-center justify-between">
          <h2 className="font-medium text-sm">Credit usage</h2>
          <Button
            variant="ghost"
            size="iconXs"
            aria-label="Close usage"
            analyticsId="close-chat-usage-popover"
            analyticsCategory="chat-usage"
            onClick={() => onOpenChange(false)}
          >
            <Icon name="IconCrossSmall" size={14} />
          </Button>
        </header>
        <UsedCredits chatId={chatId} />
      </PopoverContent>
    </Popover>
  );
}

function UsedCredits({ chatId }: { readonly chatId: string }) {
  const { data, error } = useApiQuery("get", "/chats/{chat_id}/usage", {
    params: { path: { chat_id: chatId } },
  });
  if (error) {
    return <p className="mt-2 text-secondary-foreground text-sm">We could not read this chat's usage.</p>;
  }
  const credits = data && Number(data.data.session.total_credits);
  return (
    <div className="mt-2 text-sm tabular-nums">
      {credits === undefined ? (
        <TextShimmer duration={1}>Loading usage</TextShimmer>
      ) : (
        `${credits.toLocaleString("en", { maximumFractionDigits: 2 })} credits`
      )}
    </div>
  );
}
