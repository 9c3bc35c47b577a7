import { createContext, type ReactNode, use, useEffect, useRef, useState } from "react";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import {
  changelogEntries,
  getChangelogLastViewed,
  newestChangelogDate,
  storeChangelogLastViewed,
} from "./changelog";
import { ChangelogList } from "./changelog-list";
import { hasNewChangelogEntries } from "./parse-changelog";

interface ChangelogContextValue {
  readonly hasNewChangelog: boolean;
  /** Somebody has seen that many entries from the start. */
  readonly markChangelogPreviewAsViewed: (count: number) => void;
  readonly openChangelogDialog: () => void;
}

const ChangelogContext = createContext<ChangelogContextValue | null>(null);

/** Knows whether there is news about the client, and shows it from any page of the window. */
export function ChangelogDialogProvider({ children }: { readonly children: ReactNode }) {
  const [storedDate] = useState(getChangelogLastViewed);
  // Who starts the client for the first time has missed nothing. The date stays, so that what was new when the window
  // loaded can still be told from the rest after it was read.
  const lastViewedDate = storedDate ?? newestChangelogDate;
  const [hasNewChangelog, setHasNewChangelog] = useState(() =>
    hasNewChangelogEntries(changelogEntries, lastViewedDate),
  );
  const [isOpen, setIsOpen] = useState(false);
  const popup = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (storedDate === null) storeChangelogLastViewed();
  }, [storedDate]);

  const markAsViewed = () => {
    storeChangelogLastViewed();
    setHasNewChangelog(false);
  };
  const changeOpen = (open: boolean) => {
    if (open) markAsViewed();
    setIsOpen(open);
  };
  const changelog = {
    hasNewChangelog,
    markChangelogPreviewAsViewed: (count: number) => {
      const hasMore = hasNewChangelogEntries(changelogEntries.slice(count), lastViewedDate);
      if (hasNewChangelog && !hasMore) markAsViewed();
    },
    openChangelogDialog: () => changeOpen(true),
  };

  return (
    <ChangelogContext value={changelog}>
      {children}
      <Dialog open={isOpen} onOpenChange={changeOpen}>
        <DialogContent ref={popup} initialFocus={popup} className="max-h-[80vh] max-w-xl">
          <DialogHeader>
            <DialogTitle>What's new</DialogTitle>
          </DialogHeader>
          <ChangelogList lastViewedDate={lastViewedDate} />
        </DialogContent>
      </Dialog>
    </ChangelogContext>
  );
}

function useChangelog(): ChangelogContextValue {
  const changelog = use(ChangelogContext);
  if (!changelog) throw new Error("Changelog dialog components must be used within ChangelogDialogProvider");
  return changelog;
}

export const useHasNewChangelog = () => useChangelog().hasNewChangelog;
export const useMarkChangelogPreviewAsViewed = () => useChangelog().markChangelogPreviewAsViewed;
export const useOpenChangelogDialog = () => useChangelog().openChangelogDialog;
