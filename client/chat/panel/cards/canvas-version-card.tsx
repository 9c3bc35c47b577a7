import type { CanvasHistoryAttachment } from "@/api/types";
import { QuoteChip } from "./quote-chip";

interface CanvasVersionCardProps {
  readonly canvasTitle: string;
  readonly canvasHistory: CanvasHistoryAttachment;
}

/** A state of the canvas that the assistant left behind. */
export function CanvasVersionCard({ canvasTitle, canvasHistory: { version } }: CanvasVersionCardProps) {
  return (
    <QuoteChip icon="IconFileText">
      {canvasTitle || "Untitled"}
      {version !== undefined && ` · Version ${version}`}
    </QuoteChip>
  );
}
