/*
 * Finds the canvas in view from whichever of the two routes matches, then looks up its record and
 * default chat. A chatId in the address goes before the default chat.
 */
import { useMatch } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useDefaultChat } from "@/client/core/queries/chats";
import { useCanvasRecord } from "./use-canvas-record";

export interface CurrentCanvas {
  readonly isWorkflowRoute?: boolean;
  readonly canvasId?: string;
  readonly canvas?: Canvas | undefined;
  readonly chatId?: string | undefined;
}

/** The canvas and chat in view; nothing on pages that show none. */
export function useCurrentCanvas(): CurrentCanvas {
  const canvasMatch = useMatch({ from: "/m/$canvasId", shouldThrow: false });
  const workflowMatch = useMatch({ from: "/a/$workflowId", shouldThrow: false });
  const canvasId = canvasMatch?.params.canvasId ?? workflowMatch?.params.workflowId;
  const { data: canvas } = useCanvasRecord(canvasId);
  const defaultChat = useDefaultChat(canvas?.type === "shared" ? undefined : canvasId);
  // Comes after the hooks, since React needs the same ones called in each drawing, also on pages
  // without a canvas.
  if (canvasId === undefined) return {};
  return {
    isWorkflowRoute: workflowMatch !== undefined,
    canvasId,
    canvas,
    chatId: (canvasMatch ?? workflowMatch)?.search.chatId ?? defaultChat?.id,
  };
}
