import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { useLateDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";
import {
  changelogEntries,
  getChangelogLastViewed,
  newestChangelogDate,
  storeChangelogLastViewed,
} from "./changelog";
import type { ChangelogDialogProps } from "./changelog-dialog";
import { hasNewChangelogEntries } from "./parse-changelog";

interface ChangelogContextValue {
  readonly hasNewChangelog: boolean;
  /** Somebody has seen that many entries from the start. */
  readonly markChangelogPreviewAsViewed: (count: number) => void;
  readonly openChangelogDialog: () => void;
}

const dialog = lateModule(() => import("./changelog-dialog"));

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

  useEffect(() => {
    if (storedDate === null) storeChangelogLastViewed();
  }, [storedDate]);

  const markAsViewed = () => {
    storeChangelogLastViewed();
    setHasNewChangelog(false);
  };
  const changelog = {
    hasNewChangelog,
    markChangelogPreviewAsViewed: (count: number) => {
      const hasMore = hasNewChangelogEntries(changelogEntries.slice(count), lastViewedDate);
      if (hasNewChangelog && !hasMore) markAsViewed();
    },
    openChangelogDialog: () => {
      markAsViewed();
      setIsOpen(true);
    },
  };

  return (
    <ChangelogContext value={changelog}>
      {children}
      {isOpen && <LateChangelogDialog lastViewedDate={lastViewedDate} onClose={() => setIsOpen(false)} />}
    </ChangelogContext>
  );
}

function LateChangelogDialog(props: ChangelogDialogProps) {
  const module = useLateDialog(dialog, props.onClose);
  return module ? <module.ChangelogDialog {...props} /> : null;
}

function useChangelog(): ChangelogContextValue {
  const changelog = use(ChangelogContext);
  if (!changelog) throw new Error("Changelog dialog components must be used within ChangelogDialogProvider");
  return changelog;
}

export const useHasNewChangelog = () => useChangelog().hasNewChangelog;
export const useMarkChangelogPreviewAsViewed = () => useChangelog().markChangelogPreviewAsViewed;
export const useOpenChangelogDialog = () => useChangelog().openChangelogDialog;
