import type { TriggerContextAttachment } from "@/api/types";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { capitalize } from "@/client/core/format/words";

interface TriggerContextPillProps {
  readonly attachment: TriggerContextAttachment;
  readonly align: "start" | "end";
}

/** What started a run. */
export function TriggerContextPill({ attachment: { kind }, align }: TriggerContextPillProps) {
  return (
    <QuoteChip icon="IconThunder" align={align}>
      {capitalize(kind.replaceAll("_", " "))}
    </QuoteChip>
  );
}
