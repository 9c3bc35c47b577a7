/*
 * Lists the place for a new question and below it the recent canvases, and marks the one that the
 * provider has selected. A click only calls `select`; the selection then comes back through the
 * context and moves the mark, just as it does when the keys or a new question change it. The
 * recents come from a query of their own, whose loading and failure leave the first row usable.
 */
import { type ReactNode, useEffect, useRef } from "react";
import type { Canvas } from "@/api/types";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { capitalize } from "@/client/core/format/words";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Icon } from "@/client/kit/icons/icon";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { useGlobalAsk } from "./global-ask-provider";
import { NEW_CHAT, selectionKey } from "./global-ask-selection";
import { useRecentChats } from "./use-recent-chats";

/**
 * These serve only as React keys for the five grey rows shown during the first load.
 */
const PLACEHOLDERS = ["a", "b", "c", "d", "e"];

/** A new question, and the chats that the user had last. */
export function GlobalAskSidebar() {
  const { selection, select, isCreating } = useGlobalAsk();
  const { data, isError, refetch } = useRecentChats();
  // Nothing while they were never loaded.
  const canvases = data?.data;
  // For a new question the key is `new-chat`, so no canvas row matches and only the first row is
  // marked.
  const selected = selectionKey(selection);
  // The recents have three states. Without data there are placeholders, or after a failure a line
  // with a retry button. Once there is data, the rows stay even if a later refetch fails. An empty
  // list shows just the first row. Rows are disabled while a canvas is being created, because
  // `select` ignores calls then.
  return (
    <nav
      aria-label="Chats"
      className="flex w-56 shrink-0 flex-col gap-0.5 overflow-y-auto border-border border-r bg-sidebar p-2"
    >
      <Row
        isSelected={selection.type === "new-chat"}
        disabled={isCreating}
        analyticsId="global-ask-sidebar-new-chat"
        onClick={() => select(NEW_CHAT)}
        icon={<Icon name="IconPlusLarge" className="text-icon-stroke" />}
        title="New chat"
      />
      {canvases?.map((canvas) => (
        <Row
          key={canvas.id}
          isSelected={selected === canvas.id}
          disabled={isCreating}
          analyticsId="global-ask-sidebar-canvas"
          onClick={() => select({ type: "canvas", canvasId: canvas.id })}
          icon={getCanvasIcon(canvas, "sm").icon}
          title={canvas.title?.trim() || "Untitled canvas"}
          subtitle={<Description canvas={canvas} />}
        />
      ))}
      {!canvases && !isError && PLACEHOLDERS.map((key) => <Skeleton key={key} className="my-1 h-8" />)}
      {!canvases && isError && (
        <div className="flex items-center justify-between gap-2 px-2 text-muted-foreground text-sm">
          Couldn't load recents
          <IconButton
            label="Retry loading recents"
            size="iconXs"
            analyticsId="global-ask-retry-recents"
            analyticsCategory="global-ask"
            onClick={() => void refetch()}
          >
            <Icon name="IconArrowRotateClockwise" size={14} />
          </IconButton>
        </div>
      )}
    </nav>
  );
}

interface RowProps {
  readonly isSelected: boolean;
  readonly disabled: boolean;
  readonly analyticsId: string;
  readonly onClick: () => void;
  readonly icon: ReactNode;
  readonly title: string;
  /**
   * May be left out, as it is for the new question; the row then has a single line.
   */
  readonly subtitle?: ReactNode;
}

function Row({ isSelected, disabled, analyticsId, onClick, icon, title, subtitle }: RowProps) {
  const row = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The selection can move without the pointer, to a row outside the visible part. `nearest`
    // scrolls just far enough and leaves a row that is already in view where it is.
    if (isSelected) row.current?.scrollIntoView({ block: "nearest" });
  }, [isSelected]);
  // The ref sits on a wrapper, so scrolling doesn't depend on what the button does with a ref.
  return (
    <div ref={row}>
      <Button
        variant="ghost"
        size="fitContent"
        aria-current={isSelected || undefined}
        disabled={disabled}
        analyticsId={analyticsId}
        analyticsCategory="global-ask"
        onClick={onClick}
        className={cn(
          "w-full justify-start gap-2 px-2 py-1.5 text-left text-sm",
          isSelected && "bg-accent-strong",
        )}
      >
        <span aria-hidden className="shrink-0">
          {icon}
        </span>
        <span className="min-w-0">
          <span className="block truncate">{title}</span>
          {subtitle && (
            <span className="block truncate font-normal text-muted-foreground text-xs">{subtitle}</span>
          )}
        </span>
      </Button>
    </div>
  );
}

function Description({ canvas }: { readonly canvas: Canvas }) {
  const type = capitalize(canvasTypeNoun(canvas));
  const updated = useRelativeTime(canvas.updated_at);
  // An empty part is dropped along with its separator: with no time to show, the type stands
  // alone, without a trailing dot.
  return [type, updated].filter(Boolean).join(" · ");
}
