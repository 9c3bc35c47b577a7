/*
 * Shows an automation's credit total as a link button that opens a usage popover. The query's
 * outcome is turned into one text by creditsText, so the button is there while loading and after
 * an error too.
 */
import { useRef, useState } from "react";
import { AutomationUsagePopover } from "@/client/chat/panel/usage/automation-usage-popover";
import { useApiQuery } from "@/client/core/api/queries";
import { countOf } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";

/** What an automation's runs have cost this month. Opens what the credits went to. */
export function AgentCreditsRow({ blueprintId }: { readonly blueprintId: string }) {
  // The popover is anchored to the row, but focus returns to the button, which is the element that
  // can take it.
  const row = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const { data, isError } = useApiQuery("get", "/usage/by-blueprint/{blueprint_id}", {
    params: { path: { blueprint_id: blueprintId } },
  });
  // Stays undefined until data has arrived, which creditsText reads as loading.
  const text = creditsText(data && Number(data.data.total_credits), isError);
  return (
    <div ref={row}>
      <Button
        ref={button}
        variant="link"
        size="fitContent"
        className="text-sm"
        aria-haspopup="dialog"
        analyticsId="agent-detail-view-credits"
        analyticsCategory="agent-detail"
        onClick={() => setIsOpen(true)}
      >
        {text}
      </Button>
      <AutomationUsagePopover
        blueprintId={blueprintId}
        open={isOpen}
        onOpenChange={setIsOpen}
        anchorRef={row}
        returnFocusRef={button}
      />
    </div>
  );
}

function creditsText(total: number | undefined, isError: boolean): string {
  // Checked first, so an error is not shown as endless loading.
  if (isError) return "Usage unavailable";
  // Comparing with undefined keeps a total of 0 from passing as loading. A total of 12.6 is
  // counted as 13.
  return total === undefined ? "Loading credits…" : `${countOf(Math.round(total), "credit")} this month`;
}
