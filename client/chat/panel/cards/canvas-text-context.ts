import { createContext } from "react";

/** What the page around a chat can do with the text of the chat's canvas. */
export interface CanvasTextActions {
  readonly canvasNotVisible: boolean;
  /** Shows the text beside the chat. */
  readonly onToggleCanvas?: (() => void) | undefined;
  /** The text opens in another window, and with it whatever a link names there. */
  readonly opensElsewhere?: boolean;
  readonly onOpenVersionHistory?: ((historyId: string) => void) | undefined;
}

/** Given by pages that show the canvas's text beside its chats. */
export const CanvasTextContext = createContext<CanvasTextActions>({ canvasNotVisible: true });
