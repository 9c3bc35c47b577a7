import { createContext, type ReactNode, use, useState } from "react";
import type { PanelItemFile, PanelTabId } from "./panel-item";
import { attachmentTabId } from "./panel-tab-ids";

/** The older versions of files that the panel's tabs list and show. */
export interface PanelTabState {
  /** The attachment whose older versions are listed. */
  readonly fileHistoryAttachmentId: string | null;
  /** The older version in sight, by the id of its attachment. */
  readonly previewedFiles: ReadonlyMap<string, PanelItemFile>;
  readonly openFileHistory: (attachmentId: string) => void;
  readonly closeFileHistory: () => void;
  readonly setPreviewedFile: (attachmentId: string, file: PanelItemFile | null) => void;
  readonly closePanelTab: (tab: PanelTabId) => void;
}

const PanelTabStateContext = createContext<PanelTabState | null>(null);

/** The state that the panel's tabs share; null outside a panel. */
export function usePanelTabState(): PanelTabState | null {
  return use(PanelTabStateContext);
}

interface PanelTabStateProviderProps {
  readonly activePanelTab: PanelTabId;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  readonly children: ReactNode;
}

export function PanelTabStateProvider({
  activePanelTab,
  onClosePanelTab,
  children,
}: PanelTabStateProviderProps) {
  const [historyOf, setHistoryOf] = useState<string | null>(null);
  const [previewedFiles, setPreviewedFiles] = useState<ReadonlyMap<string, PanelItemFile>>(new Map());
  const [shownTab, setShownTab] = useState(activePanelTab);
  // A history ends with a look at another tab; coming back doesn't open it again.
  if (shownTab !== activePanelTab) {
    setShownTab(activePanelTab);
    if (historyOf !== null && attachmentTabId(historyOf) !== activePanelTab) setHistoryOf(null);
  }

  const state: PanelTabState = {
    fileHistoryAttachmentId: historyOf,
    previewedFiles,
    openFileHistory: setHistoryOf,
    closeFileHistory: () => setHistoryOf(null),
    setPreviewedFile(attachmentId, file) {
      setPreviewedFiles((known) => {
        if (!file && !known.has(attachmentId)) return known;
        const next = new Map(known);
        if (file) next.set(attachmentId, file);
        else next.delete(attachmentId);
        return next;
      });
    },
    closePanelTab: onClosePanelTab,
  };
  return <PanelTabStateContext value={state}>{children}</PanelTabStateContext>;
}
