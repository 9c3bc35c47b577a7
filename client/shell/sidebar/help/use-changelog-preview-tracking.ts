import { useRef, useState } from "react";
import { getChangelogLastViewed } from "@/client/shell/changelog/changelog";
import { useMarkChangelogPreviewAsViewed } from "@/client/shell/changelog/changelog-dialog-provider";
import { systemClock } from "@/shared/clock";

/** The newest entries, as many as the help menu shows. */
export const CHANGELOG_PREVIEW_COUNT = 3;
/** Whoever only passes over the menu hasn't read it. */
const CHANGELOG_PREVIEW_DWELL_MS = 1500;

const PASSING_REASONS: readonly (string | undefined)[] = ["trigger-hover", "trigger-focus"];

/** Decides when opening the help menu counts as having seen the news in it. */
export function useChangelogPreviewTracking() {
  const markAsViewed = useMarkChangelogPreviewAsViewed();
  // As it was before this opening, so that the menu can mark what is new.
  const [previewLastViewedDate, setPreviewLastViewedDate] = useState(getChangelogLastViewed);
  const hoveredSince = useRef<number>(undefined);

  const markNow = () => {
    hoveredSince.current = undefined;
    markAsViewed(CHANGELOG_PREVIEW_COUNT);
  };

  return {
    previewLastViewedDate,
    handleOpenChange: (isOpen: boolean, reason?: string) => {
      if (isOpen) {
        setPreviewLastViewedDate(getChangelogLastViewed());
        if (PASSING_REASONS.includes(reason)) hoveredSince.current = systemClock.now();
        else markNow();
        return;
      }
      const since = hoveredSince.current;
      hoveredSince.current = undefined;
      if (since !== undefined && systemClock.now() - since >= CHANGELOG_PREVIEW_DWELL_MS) markNow();
    },
    handleTriggerClick: () => {
      if (hoveredSince.current !== undefined) markNow();
    },
  };
}
