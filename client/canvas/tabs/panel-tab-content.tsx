/*
 * Turns a tab's id into what the panel shows for it. The id is parsed into a reference, whose kind
 * picks an attachment, a space, the transcript, a chat's file or the terminal; an id of another
 * kind, or one that can't be read, draws nothing. Where a thing is gone or can't be had here, a
 * notice offers to close the tab. The space and transcript views are imported dynamically, and
 * their wrappers draw nothing while there is no module yet.
 */
import { Activity, type ComponentProps } from "react";
import type { Canvas } from "@/api/types";
import { CanvasAttachmentPanel } from "@/client/canvas/attachments/canvas-attachment-panel";
import { ShellTerminal } from "@/client/canvas/terminal/shell-terminal";
import {
  TERMINAL_UNAVAILABLE_TEXTS,
  type TerminalAvailability,
} from "@/client/canvas/terminal/terminal-availability";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { CanvasTranscriptPanel } from "@/client/meetings/transcript/panel/canvas-transcript-panel";
import type { SpaceView } from "@/client/spaces/space-view";
import { attachmentOfTab } from "./canvas-attachments";
import { FileTabContent } from "./file-tab-content";
import type { PanelTabId } from "./panel-item";
import { UnavailableTabNotice } from "./unavailable-tab-notice";

/** Tables and their filters come when somebody looks at a space. */
const spaceView = lateModule(() => import("@/client/spaces/space-view"));
/**
 * The imports of CanvasTranscriptPanel and SpaceView above are types only and load nothing. A
 * plain import of either would load its code together with this module.
 */
const transcriptPanel = lateModule(
  () => import("@/client/meetings/transcript/panel/canvas-transcript-panel"),
);

interface PanelTabContentProps {
  readonly tab: PanelTabId;
  readonly canvas: Canvas;
  readonly isActive: boolean;
  readonly canEdit: boolean;
  readonly terminal: TerminalAvailability;
  readonly onClose: () => void;
}

/** The content of a tab, by its kind. Library and document are drawn by the panel itself. */
export function PanelTabContent({ tab, canvas, isActive, canEdit, terminal, onClose }: PanelTabContentProps) {
  const reference = parsePanelTabId(tab);
  switch (reference?.kind) {
    case "attachment": {
      const attachment = attachmentOfTab(canvas, tab);
      // The lookup uses the canvas as it is now, so a tab that stayed open after its attachment
      // was removed ends up here.
      if (!attachment) {
        return <UnavailableTabNotice title="This file was removed from the canvas" onClose={onClose} />;
      }
      return (
        <CanvasAttachmentPanel
          canvasId={canvas.id}
          attachment={attachment}
          canEdit={canEdit}
          isActive={isActive}
        />
      );
    }
    case "space":
      return <LateSpaceView spaceKey={reference.spaceKey} isInView={isActive} />;
    case "transcript":
      // Checked before the late panel is drawn, so other canvases never ask for its code. Below,
      // Activity keeps the panel's state while the tab is hidden, but its effects don't run then.
      if (canvas.type !== "detailed") {
        return (
          <UnavailableTabNotice
            title="Transcript isn't available here"
            description="Shared canvases don't include the transcript"
            onClose={onClose}
          />
        );
      }
      // Words that nobody sees are drawn when there is time.
      return (
        <Activity mode={isActive ? "visible" : "hidden"}>
          <LateTranscriptPanel canvas={canvas} />
        </Activity>
      );
    case "file":
      return <FileTabContent fileId={reference.fileId} onClose={onClose} />;
    case "terminal":
      // The availability holds either a chatId or a reason, and which of the two is present
      // decides between shell and notice.
      if ("chatId" in terminal) return <ShellTerminal chatId={terminal.chatId} />;
      return (
        <UnavailableTabNotice
          title="Terminal isn't available here"
          description={TERMINAL_UNAVAILABLE_TEXTS[terminal.unavailableReason]}
          onClose={onClose}
        />
      );
    default:
      return null;
  }
}

/**
 * The props are taken from the panel's own type, so a change to them shows up here as a type
 * error.
 */
function LateTranscriptPanel(props: ComponentProps<typeof CanvasTranscriptPanel>) {
  const panel = useLateModule(transcriptPanel);
  return panel && <panel.CanvasTranscriptPanel {...props} />;
}

function LateSpaceView(props: ComponentProps<typeof SpaceView>) {
  const view = useLateModule(spaceView);
  return view && <view.SpaceView {...props} />;
}
