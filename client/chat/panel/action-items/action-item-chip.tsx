import { type ReactNode, use } from "react";
import type { ActionItem } from "@/api/types";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { useOpenActionItemInCanvas } from "@/client/chat/panel/frame/open-action-item";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { IntegrationStatusIcon } from "@/client/things/connection/cards/integration-status-icon";

const SIZES = { sm: "min-h-7 px-2", md: "min-h-9 px-2.5" };

interface ActionItemBoxProps {
  readonly size: keyof typeof SIZES;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** The frame of a proposed change that stands on one line. */
export function ActionItemBox({ size, className, children }: ActionItemBoxProps) {
  return (
    <div
      className={cn(
        "flex w-full min-w-0 items-center gap-2 rounded-lg border border-border bg-card text-sm",
        SIZES[size],
        className,
      )}
    >
      {children}
    </div>
  );
}

interface ActionItemTitleProps {
  readonly actionItem: ActionItem;
  readonly icon?: string | undefined;
}

/** The system that the change is for, what became of it, and its name. */
export function ActionItemTitle({ actionItem, icon }: ActionItemTitleProps) {
  return (
    <>
      <IntegrationStatusIcon icon={icon} status={actionItem.result} />
      <TruncatedText className="posthog-sensitive flex-1 text-left">{titleOf(actionItem)}</TruncatedText>
    </>
  );
}

function titleOf({ display_title, title }: ActionItem): string {
  return display_title ?? title ?? "";
}

interface ActionItemChipProps extends Partial<Pick<ActionItemBoxProps, "size" | "className">> {
  readonly canvasId: string;
  /** The proposed change; nothing when the canvas no longer has it. */
  readonly actionItem: ActionItem | undefined;
  readonly icon?: string | undefined;
  /** In place of showing the change in its canvas. */
  readonly onOpenActionItem?: ((actionItemId: string) => void) | undefined;
  /** Stands at the end and takes its own clicks. */
  readonly children?: ReactNode;
}

/** A proposed change on one line, which leads to its card. */
export function ActionItemChip({
  canvasId,
  actionItem,
  size = "sm",
  icon,
  className,
  onOpenActionItem,
  children,
}: ActionItemChipProps) {
  const openInCanvas = useOpenInCanvas(canvasId);
  if (!actionItem) {
    return (
      <ActionItemBox size={size} className={cn("text-muted-foreground", className)}>
        <span className="truncate">The referenced action item was deleted</span>
      </ActionItemBox>
    );
  }
  return (
    <ActionItemBox
      size={size}
      className={cn("transition-colors has-[>[data-slot=open]:hover]:border-border-strong", className)}
    >
      <Button
        variant="base"
        size="fitContent"
        data-slot="open"
        className="min-w-0 shrink grow justify-start gap-2 self-stretch text-sm active:translate-none active:scale-none"
        analyticsId="action-item-card"
        onClick={() => (onOpenActionItem ?? openInCanvas)(actionItem.id)}
      >
        <ActionItemTitle actionItem={actionItem} icon={icon} />
      </Button>
      {children}
    </ActionItemBox>
  );
}

/** Shows a change's card, in a text that comes into view for it. */
function useOpenInCanvas(canvasId: string): (actionItemId: string) => void {
  const { canvasNotVisible, opensElsewhere, onToggleCanvas } = use(CanvasTextContext);
  const open = useOpenActionItemInCanvas();
  return (actionItemId) => {
    if (canvasNotVisible && !opensElsewhere) onToggleCanvas?.();
    void open(canvasId, actionItemId);
  };
}
