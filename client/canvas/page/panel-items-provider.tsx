import { createContext, type ReactNode, type RefObject, use, useRef, useState } from "react";
import { askForOutput } from "@/client/canvas/library/ask-for-output";
import type { CanvasLibraryProps } from "@/client/canvas/library/canvas-library";
import { useAddLibraryFiles } from "@/client/canvas/library/use-add-library-files";
import { useCanvasLibrary } from "@/client/canvas/library/use-canvas-library";
import type { PanelItem, PanelTabSources } from "@/client/canvas/tabs/panel-item";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useCanvasPage, useIsCurrentChatLoading } from "./canvas-page-context";
import { usePanelTabs } from "./use-panel-tabs";
import { WatchTranscript } from "./watch-transcript";

const DOCK_ID = "canvas-library-dock";
/** The dock with its margins, and 400 px of text with theirs. */
const ROOM_FOR_DOCK_PX = 772;

/** The library beside the text, which people can leave open there. */
interface LibraryDockState {
  /** The id of the dock's element. */
  readonly id: string;
  /** Whether there is room for the dock. */
  readonly isDockable: boolean;
  readonly isDocked: boolean;
  readonly setIsDocked: (isDocked: boolean) => void;
  /** The button that opens the dock, which gives it the focus back. */
  readonly triggerRef: RefObject<HTMLElement | null>;
}

interface PanelItems {
  /** The open tabs, as they are called. */
  readonly tabs: readonly PanelItem[];
  readonly sources: PanelTabSources;
  readonly library: CanvasLibraryProps;
  /** Adds files to the library. Rejects when that fails, and leaves it to the caller to tell. */
  readonly addFiles: (files: readonly File[]) => Promise<unknown>;
  readonly dock: LibraryDockState;
}

const PanelItemsContext = createContext<PanelItems | null>(null);

export function usePanelItems(): PanelItems {
  const items = use(PanelItemsContext);
  if (!items) throw new Error("Parts of a canvas's panel must be used within PanelItemsProvider");
  return items;
}

/** Owns the things that the panel can show: the canvas's open tabs, and its library with the dock. */
export function PanelItemsProvider({ children }: { readonly children: ReactNode }) {
  const page = useCanvasPage();
  const { canvas, canEdit, hasChats, chatId, view, activePanelTab, isPanelVisible } = page;
  const isCurrentChatLoading = useIsCurrentChatLoading();
  const [hasUnviewedTranscript, setHasUnviewedTranscript] = useState(false);
  const { tabs, sources } = usePanelTabs(canvas, view.openPanelTabs, {
    hasUnviewedCanvasContent: page.hasUnviewedText,
    isTranscriptRecordingActive: page.isRecorded,
    hasUnviewedTranscriptContent: hasUnviewedTranscript,
  });

  const { addFiles, isAddingFiles } = useAddLibraryFiles(canvas.id);
  const items = useCanvasLibrary(canvas, {
    isWanted: page.mayOthersCome && hasChats,
    isCurrentChatLoading,
    hasUnviewedCanvasContent: page.hasUnviewedText,
    isTranscriptRecordingActive: page.isRecorded,
    spaceNames: sources.spaceNames,
  });
  const library: CanvasLibraryProps = {
    items,
    onSelect: view.openLibraryItem,
    onAddFiles: canEdit
      ? (files) => addFiles(files).catch((error) => showErrorToast(error, "Could not add files to Library"))
      : undefined,
    onGenerateOutput: canEdit && chatId ? (kind) => askForOutput(canvas.id, chatId, kind) : undefined,
    isAddingFiles,
    activeItemId: isPanelVisible ? activePanelTab : undefined,
    menu: { canvas, onClosePanelTab: view.closePanelTab, onReplacePanelTab: view.replacePanelTab },
  };

  const [isDocked, setIsDocked] = useStorageState({ key: "canvas-library-docked", defaultValue: false });
  const triggerRef = useRef<HTMLElement>(null);
  const isDockable = hasChats && page.isTextShown && page.layout.panelWidth >= ROOM_FOR_DOCK_PX;
  const dock = { id: DOCK_ID, isDockable, isDocked, setIsDocked, triggerRef };
  return (
    <PanelItemsContext value={{ tabs, sources, library, addFiles, dock }}>
      <WatchTranscript
        isShown={isPanelVisible && activePanelTab === "transcript"}
        onUnviewedChange={setHasUnviewedTranscript}
      />
      {children}
    </PanelItemsContext>
  );
}
