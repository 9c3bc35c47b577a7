import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { useCanvasActionItems } from "@/client/action-items/list/use-canvas-action-items";
import { useCalmTurn } from "@/client/chat/panel/messages/use-calm-turn";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { useCollaborationProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { ProposedChangesContext, staleProposals } from "./proposed-changes-context";

interface ProposedChangesProps {
  readonly canvas: Canvas;
  readonly transcript: readonly ChatTranscriptItem[];
  readonly children: ReactNode;
}

/** Tells the rows of a chat about the changes that are proposed in its canvas. */
export function ProposedChanges({ canvas, transcript, children }: ProposedChangesProps) {
  const { user } = useSession();
  const { actionItems, usePerItemRooms } = useCanvasActionItems(canvas, user);
  const isInlineEnabled = useFeaturesConfig().features.inline_chat_change_proposals === true;
  const hasCards = isInlineEnabled && actionItems.some((item) => item.display_location === "chat");
  // A document of many cards takes several frames to read. It comes after the newest messages, and before somebody
  // scrolls to the first card.
  const isDocumentHeld = useCalmTurn(hasCards && !usePerItemRooms);
  useCollaborationProvider({ canvas, user, isActionItemsCollaboration: true, enabled: isDocumentHeld });
  // As one text it stays the same while an answer grows, and the rows can rest.
  const staleIds = staleProposals(transcript).join(" ");
  return (
    <ProposedChangesContext value={{ actionItems, usePerItemRooms, staleIds }}>
      {children}
    </ProposedChangesContext>
  );
}
