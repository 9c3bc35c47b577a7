import type { CanvasAttachment, FileRecord } from "@/api/types";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";
import { formatVersionHistoryLine } from "@/client/core/canvas/version-label";

interface DescribedFile {
  readonly file: FileRecord;
  readonly canvasAttachment: CanvasAttachment | undefined;
  readonly historyMetadata: OutputFileHistory | undefined;
  /** The author's name, used where neither the chat nor the canvas knows who made the file. */
  readonly authorName?: string | undefined;
  readonly nowMs: number;
}

/** Which version of a file the assistant shows, who wrote it and when: "Version 2 · Korvel · yesterday". */
export function describeOutputFileHistory({
  file,
  canvasAttachment,
  historyMetadata: history,
  authorName,
  nowMs,
}: DescribedFile): string {
  const version = history?.version ?? canvasAttachment?.version ?? 1;
  const action = history && (history.action ?? "displayed");
  const isChanged = action === "updated" || (!action && version > 1);
  const { created_at: addedAt, updated_at: updatedAt } = canvasAttachment ?? {};
  const modifiedAt =
    history?.modifiedAt ?? (isChanged ? updatedAt : undefined) ?? addedAt ?? file.created_at ?? "";
  if (action === "displayed") return formatVersionHistoryLine({ version, modifiedAt }, nowMs);
  return formatVersionHistoryLine(
    {
      version,
      modifiedAt,
      authorName: history?.authorName ?? canvasAttachment?.author?.name ?? authorName,
      authoredVia: "korvel",
    },
    nowMs,
  );
}
