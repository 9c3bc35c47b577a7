/*
 * Draws the live words of a recording above a footer with the language, a warning and a way to
 * stop. The transcript comes from a hook that RecordingPill serves by putting
 * RecordingPillTranscriptProvider around the panel; everything else arrives as props. The items
 * are grouped here and handed to the list, and while there are no groups a hint to speak stands in
 * its place. The panel keeps no state of its own and returns a fragment, so the element around it
 * has to be a flex column with a height.
 */
import type { ReactNode } from "react";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { useRecordingPillTranscript } from "@/client/meetings/transcript/recording-pill-transcript";
import { groupTranscriptItems, type TranscriptGroup } from "@/client/meetings/transcript/transcript-items";

interface LiveRecordingPanelProps {
  readonly languageSelector: ReactNode;
  readonly isConnectionUnstable: boolean;
  readonly onStop: () => void;
}

/** What is being said, and what can be done about it. Fills the element around it. */
export function LiveRecordingPanel({
  languageSelector,
  isConnectionUnstable,
  onStop,
}: LiveRecordingPanelProps) {
  const groups = groupTranscriptItems(useRecordingPillTranscript().transcriptItems);
  return (
    <>
      {groups.length > 0 ? <LiveLines groups={groups} /> : <Listening />}
      <footer className="flex h-9 shrink-0 items-center gap-2 border-border border-t px-2 text-xs">
        {languageSelector}
        {isConnectionUnstable && (
          <span role="status" className="flex min-w-0 items-center gap-1 text-warning-subtle-foreground">
            <Icon name="IconTriangleExclamation" size={12} className="shrink-0" />
            <span className="truncate">Connection unstable</span>
          </span>
        )}
        <Button
          variant="ghost"
          size="xs"
          aria-label="Stop recording"
          analyticsId="stop-recording"
          analyticsCategory="recording-pill"
          onClick={onStop}
          className="ml-auto gap-1.5"
        >
          <span className="size-2 rounded-xs bg-destructive-fill" />
          Stop
        </Button>
      </footer>
    </>
  );
}

function LiveLines({ groups }: { readonly groups: readonly TranscriptGroup[] }) {
  // The ref and the scroll handler belong on the same element, the one that scrolls. `groups` is
  // the dependency because the height of the list follows from it.
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll({
    scrollDependencies: [groups],
    initScrollAtBottom: true,
  });
  // Through min-h-0 and flex-1 the section can be lower than its text and scroll, while the footer
  // keeps its height. The min-h-full inside holds a few short lines at the lower end.
  return (
    <section
      ref={scrollContainerRef}
      onScroll={handleStickyScroll}
      aria-label="Live transcript"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: arrow keys scroll what has the focus.
      tabIndex={0}
      className="posthog-sensitive min-h-0 flex-1 overflow-y-auto rounded-t-xl text-sm -outline-offset-2"
    >
      {/* The newest words always stand at the lower end. */}
      <div className="flex min-h-full flex-col justify-end gap-2 px-4 py-3">
        {groups.map(({ item, isInterim }) => (
          <p key={item.id} className={cn("wrap-anywhere", isInterim && "text-muted-foreground")}>
            {item.text}
          </p>
        ))}
      </div>
    </section>
  );
}

function Listening() {
  return (
    <div className="flex min-h-0 flex-1 flex-col items-center justify-center gap-1 text-sm">
      <p className="font-medium">Listening…</p>
      <p className="text-muted-foreground">Try saying “Hello”</p>
    </div>
  );
}
