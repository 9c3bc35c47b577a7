import type { ChatState } from "@/client/chat/store/chat-state";
import { isWaitingRow, type ListRow, spaceBelow } from "./list-rows";

export interface LiveTurn {
  readonly live: boolean;
  readonly handedOff: boolean;
  readonly startMs: number | undefined;
  readonly word: string;
  readonly detail: string | undefined;
  readonly gapPx: number;
}

/** Between the assistant's name and what stands below it. */
const IDENTITY_GAP_PX = 4;
const ROW_GAP_PX = 8;

type TurnState = Pick<ChatState, "isLoading" | "isInterrupting" | "messages" | "waitingOn">;

/** The state of the line below a running turn's rows. It says nothing while a rail shows the steps. */
export function liveTurn(chat: TurnState, lastRow: ListRow | undefined): LiveTurn {
  const isRail = lastRow?.unit.kind === "rail";
  const start = Date.parse(chat.messages.findLast(({ role }) => role === "user")?.created_at ?? "");
  const label = chat.waitingOn?.label.trim();
  const [word = ""] = label?.split("\n") ?? [];
  return {
    live: chat.isLoading && !isRail,
    handedOff: chat.isLoading && isRail,
    startMs: Number.isFinite(start) ? start : undefined,
    word: word || idleWord(chat, lastRow),
    detail: label?.includes("\n") ? label : undefined,
    gapPx:
      lastRow && isWaitingRow(lastRow)
        ? waitingGap(lastRow)
        : ROW_GAP_PX - Math.min(ROW_GAP_PX, spaceBelow(lastRow?.unit)),
  };
}

function idleWord({ isInterrupting }: TurnState, lastRow: ListRow | undefined): string {
  if (isInterrupting) return "Stopping";
  return lastRow && isWaitingRow(lastRow) ? "Thinking" : "Working";
}

/** The indicator stands in the row's place. */
function waitingGap({ showKorvelIdentity, gapPx }: ListRow): number {
  return showKorvelIdentity ? IDENTITY_GAP_PX : gapPx;
}
