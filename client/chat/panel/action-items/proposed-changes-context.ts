import { createContext } from "react";
import type { ActionItem } from "@/api/types";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";

/** The changes that are proposed in a canvas, for the rows of its chat that show them. */
interface ProposedChangesOfCanvas {
  readonly actionItems: readonly ActionItem[];
  /** Whether each proposed change has a shared document of its own. Else one document holds them all. */
  readonly usePerItemRooms: boolean;
  /** The ids of transcript items whose change is shown again further down, with spaces between. */
  readonly staleIds: string;
}

export const ProposedChangesContext = createContext<ProposedChangesOfCanvas>({
  actionItems: [],
  usePerItemRooms: false,
  staleIds: "",
});

/** The ids of transcript items that show a proposed change which comes again later. */
export function staleProposals(transcript: readonly ChatTranscriptItem[]): string[] {
  const shown = new Set<string>();
  return transcript.toReversed().flatMap(({ id, block }) => {
    if (block.type !== "attachment" || block.attachment.type !== "action_item") return [];
    const { action_item_id: actionItemId } = block.attachment;
    if (shown.has(actionItemId)) return [id];
    shown.add(actionItemId);
    return [];
  });
}
