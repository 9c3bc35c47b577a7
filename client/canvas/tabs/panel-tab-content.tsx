import type { Canvas } from "@/api/types";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { attachmentOfTab } from "./canvas-attachments";
import { FileTabContent } from "./file-tab-content";
import type { PanelTabId } from "./panel-item";
import { UnavailableTabNotice } from "./unavailable-tab-notice";

interface PanelTabContentProps {
  readonly tab: PanelTabId;
  readonly canvas: Canvas;
  readonly onClose: () => void;
}

/** What a tab shows of its thing. The library and the document are the panel's own. */
export function PanelTabContent({ tab, canvas, onClose }: PanelTabContentProps) {
  const reference = parsePanelTabId(tab);
  switch (reference?.kind) {
    case "attachment": {
      const attachment = attachmentOfTab(canvas, tab);
      if (!attachment) {
        return <UnavailableTabNotice title="This file was removed from the canvas" onClose={onClose} />;
      }
      return null;
    }
    case "file":
      return <FileTabContent fileId={reference.fileId} onClose={onClose} />;
    default:
      return null;
  }
}
