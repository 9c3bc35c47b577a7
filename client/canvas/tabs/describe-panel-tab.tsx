/*
 * Turns a tab's id into the name and icon to show for it. The id is parsed into a reference whose
 * kind picks the builder, and the sources supply what the id can't tell, such as space names and
 * the state of loaded files. Nothing is fetched here.
 */
import type { Canvas } from "@/api/types";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { attachmentOfTab, listedAttachments } from "./canvas-attachments";
import {
  canvasPanelItem,
  libraryPanelItem,
  spacePanelItem,
  terminalPanelItem,
  transcriptPanelItem,
} from "./fixed-panel-items";
import { attachmentItem, fileLibraryItem } from "./library-items";
import type { PanelFileStatus, PanelItem, PanelTabId, PanelTabSources } from "./panel-item";

/** The name and icon of a tab of the panel, for its button, header and region. Nothing for ids that name no tab. */
export function describePanelTab(id: PanelTabId, sources: PanelTabSources): PanelItem | undefined {
  const reference = parsePanelTabId(id);
  switch (reference?.kind) {
    case undefined:
      return undefined;
    case "library":
      return libraryPanelItem;
    case "terminal":
      return terminalPanelItem;
    case "canvas":
      return canvasPanelItem(sources.canvas, sources.hasUnviewedCanvasContent);
    case "transcript":
      return transcriptPanelItem(sources.isTranscriptRecordingActive, sources.hasUnviewedTranscriptContent);
    case "space":
      return spacePanelItem(reference.spaceKey, sources.spaceNames.get(reference.spaceKey));
    case "attachment": {
      // The lookup goes through the listed attachments, so an id that belongs to a recording ends
      // up as "Removed file" too.
      const attachment = attachmentOfTab(sources.canvas, id);
      if (attachment) return attachmentItem(attachment);
      return unknownFile(id, "Removed file", "No longer on this canvas");
    }
    case "file":
      // A file that has no entry in the map yet gives undefined, which describeFile shows as
      // "Loading".
      return describeFile(id, sources.canvas, sources.files.get(reference.fileId));
  }
}

function describeFile(id: PanelTabId, canvas: Canvas, state: PanelFileStatus | undefined): PanelItem {
  switch (state?.status) {
    case "ready": {
      const { file } = state;
      // Compares the ids of files, not of attachments: a file that already stands on the canvas
      // must not be offered for attaching again.
      return fileLibraryItem(
        file,
        listedAttachments(canvas).some(({ data }) => data?.file?.id === file.id),
      );
    }
    case "failed":
      return unknownFile(id, "File", "Couldn't load");
    case "unavailable":
      return unknownFile(id, "Unavailable file", "No longer available");
    default:
      return unknownFile(id, "File", "Loading");
  }
}

/**
 * Keeps the tab's own id, so that the tab can still be named and found while its file's record is
 * out of hand.
 */
function unknownFile(id: PanelTabId, label: string, subtitle: string): PanelItem {
  const icon = <FileTypeIcon contentType={null} filename={null} className="size-3.5" />;
  return { id, label, subtitle, icon, kind: "attachment" };
}
