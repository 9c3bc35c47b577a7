import { createContext } from "react";

/** What the page around a chat does with files that stand beside the canvas's text. */
export interface CanvasFileActions {
  /** Opens one in the panel there. Without it they open over the chat, as any other file. */
  readonly onOpenCanvasPanelFile?: (canvasAttachmentId: string) => void;
  readonly onCloseCanvasPanelFile?: (canvasAttachmentId: string) => void;
  /** The id of the panel's tab that people see. */
  readonly visibleCanvasPanelTab?: string | undefined;
}

/** Given by pages that show files beside the chat. */
export const CanvasFileContext = createContext<CanvasFileActions>({});
