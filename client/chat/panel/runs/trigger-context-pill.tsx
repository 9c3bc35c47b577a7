/*
 * Shows what set off a run as a small labelled pill. An attachment with a payload becomes a button
 * that opens and closes a panel with that payload; one without becomes a plain chip with the same
 * icon and label. Whether the panel is open is state of the component itself, so each pill opens
 * on its own and starts closed.
 */
import { useId, useState } from "react";
import type { TriggerContextAttachment } from "@/api/types";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { ToggleChevron } from "@/client/chat/panel/markers/toggle-chevron";
import { capitalize } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { PayloadPanel } from "./payload-panel";

interface TriggerContextPillProps {
  readonly attachment: TriggerContextAttachment;
  readonly align: "start" | "end";
}

/** Names the event that started an automation's run, and opens to its data. */
export function TriggerContextPill({ attachment, align }: TriggerContextPillProps) {
  const [isOpen, setIsOpen] = useState(false);
  const panelId = useId();
  const label = triggerLabel(attachment.kind);
  // A payload of nothing but whitespace trims to an empty string and so counts as none, like a
  // null or undefined one.
  const payload = attachment.payload?.trim();
  // This early return has to stay below the hooks, which React needs to run in the same order on
  // every render.
  if (!payload) {
    return (
      <QuoteChip icon="IconThunder" align={align}>
        {label}
      </QuoteChip>
    );
  }
  return (
    <div
      className={cn(
        "flex max-w-full flex-col gap-1.5",
        align === "end" ? "items-end self-end" : "items-start",
      )}
    >
      <Button
        variant="ghost"
        size="xxs"
        aria-expanded={isOpen}
        aria-controls={panelId}
        analyticsId="toggle-trigger-context"
        analyticsCategory="canvas-chat"
        className="h-7 max-w-full gap-1.5 border border-border px-2 font-normal text-secondary-foreground text-sm"
        onClick={() => setIsOpen(!isOpen)}
      >
        <Icon name="IconThunder" size={14} className="shrink-0 text-icon-stroke" />
        <span className="truncate">{label}</span>
        <ToggleChevron isOpen={isOpen} />
      </Button>
      <PayloadPanel
        id={panelId}
        isOpen={isOpen}
        label={`Data of ${label}`}
        payload={payload}
        className="max-h-64 max-w-lg whitespace-pre-wrap bg-elevation-2 wrap-anywhere"
      />
    </div>
  );
}

/** The service's word for what happened, as people write it: "github_issue_opened". */
function triggerLabel(kind: string): string {
  // The pattern looks for a capital G at the very start, so it has to run after capitalize.
  // "github_issue_opened" first gets its spaces, then its capital, and at last begins with
  // "GitHub".
  return capitalize(kind.replaceAll("_", " ")).replace(/^Github\b/, "GitHub");
}
