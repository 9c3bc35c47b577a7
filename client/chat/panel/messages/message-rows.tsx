import { type ReactNode, useState } from "react";
import { isRecordingStoppedItem } from "@/client/chat/store/recording-messages";
import { isMarkerItem, isWaitingRow, type ListRow } from "./list-rows";
import { MeetingInstructionsMarker } from "./meeting-instructions-marker";
import { MessageRowBlock, type ShownRow } from "./message-row-block";
import { blocksOfRows } from "./row-blocks";

interface MessageRowsProps {
  readonly rows: readonly ListRow[];
  /** Rows before it are left out for now. */
  readonly firstDrawn: number;
  /** The message that is being written anew: it goes, with all that came after it. */
  readonly editedMessageId: string | undefined;
  /** What the assistant was told to do with the canvas's meeting; stands where the recording ended. */
  readonly meetingInstructions: string | null | undefined;
  /** Stands above a row without belonging to the conversation. */
  readonly above?: (row: ListRow) => ReactNode;
}

export function MessageRows({
  rows,
  firstDrawn,
  editedMessageId,
  meetingInstructions,
  above,
}: MessageRowsProps) {
  const firstDimmed = editedMessageId ? rows.findIndex((row) => isOfMessage(row, editedMessageId)) : -1;
  const openMessageId = findOpenMessage(rows);
  const recordingEnd = meetingInstructions ? rows.findIndex(isRecordingEnd) : -1;
  const shown = rows.flatMap((row, index): ShownRow[] => {
    // Between steps nothing needs to stand for the next one.
    if (index < firstDrawn || (isWaitingRow(row) && !row.showKorvelIdentity)) return [];
    return [
      {
        ...row,
        id: row.unit.id,
        isLastItem: index === rows.length - 1,
        isLastAgentTextMessage: isAnswer(row) && isOfMessage(row, openMessageId),
        isDimmed: firstDimmed >= 0 && index >= firstDimmed,
        above: above?.(row),
        below: meetingInstructions && index === recordingEnd && (
          <div className="px-4">
            <MeetingInstructionsMarker instructions={meetingInstructions} />
          </div>
        ),
      },
    ];
  });
  const [firstRows, setFirstRows] = useState<ReadonlySet<string>>(new Set());
  const blocks = blocksOfRows(shown, firstRows);
  if (blocks.some(({ id }) => !firstRows.has(id))) setFirstRows(new Set(blocks.map(({ id }) => id)));
  return blocks.map(({ id, rows: rowsOfBlock }) => <MessageRowBlock key={id} rows={rowsOfBlock} />);
}

/** The assistant's text that nobody has answered: what it asks there still waits. */
function findOpenMessage(rows: readonly ListRow[]): string | undefined {
  const last = rows.findLast((row) => isAnswer(row) || isUserRow(row));
  return last?.unit.kind === "item" && isAnswer(last) ? last.unit.item.originalMessageId : undefined;
}

function isOfMessage({ unit }: ListRow, messageId: string | undefined): boolean {
  return unit.kind === "item" && unit.item.originalMessageId === messageId;
}

function isAnswer({ unit }: ListRow): boolean {
  if (unit.kind !== "item" || unit.item.role !== "assistant") return false;
  return unit.item.block.type === "text" || unit.item.block.type === "prompt_group";
}

function isUserRow({ unit }: ListRow): boolean {
  return unit.kind === "item" && unit.item.role === "user" && !isMarkerItem(unit.item);
}

function isRecordingEnd({ unit }: ListRow): boolean {
  return unit.kind === "item" && isRecordingStoppedItem(unit.item);
}
