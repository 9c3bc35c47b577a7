import { type CSSProperties, memo } from "react";
import type { TranscriptItem } from "@/api/types";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { EditableTranscriptSegment, type TranscriptRowActions } from "./editable-transcript-segment";
import type { TranscriptSearchMatch } from "./find-in-transcript";

interface TranscriptMinuteProps extends TranscriptRowActions {
  readonly transcripts: readonly TranscriptItem[];
  /** Those to point out; undefined when none of them is among these. */
  readonly focusedIds: ReadonlySet<string> | undefined;
  /** The one to scroll to, if it is among these. */
  readonly firstFocusedId: string | undefined;
  readonly canEdit: boolean;
  /** Undefined while nothing is being selected. */
  readonly selectedIds: ReadonlySet<string> | undefined;
  readonly isMutatingTranscriptItems: boolean;
  readonly searchTerm: string;
  /** If it is among these. */
  readonly currentMatch: TranscriptSearchMatch | undefined;
}

/**
 * What was said in one minute. Lines come several times a second, and a long transcript has hours: so each minute is
 * compared as a whole, and drawn again only when something in it has changed.
 */
export const TranscriptMinute = memo(function TranscriptMinute(props: TranscriptMinuteProps) {
  const { transcripts, focusedIds, firstFocusedId, selectedIds, currentMatch, ...rest } = props;
  const { containerRef, isNearViewport } = useNearViewport<HTMLUListElement>();
  const isWhole = isNearViewport || firstFocusedId !== undefined || currentMatch !== undefined;
  return (
    <ul
      ref={containerRef}
      className="transcript-minute"
      style={{ "--rows": transcripts.length } as CSSProperties}
    >
      {transcripts.map((transcript) =>
        isWhole ? (
          <EditableTranscriptSegment
            {...rest}
            key={transcript.id}
            transcript={transcript}
            isFocused={focusedIds?.has(transcript.id) ?? false}
            shouldScrollIntoView={transcript.id === firstFocusedId}
            isSelectMode={selectedIds !== undefined}
            isSelected={selectedIds?.has(transcript.id) ?? false}
            currentMatch={currentMatch?.transcriptId === transcript.id ? currentMatch : undefined}
          />
        ) : (
          // Takes the place of the row: thousands of buttons that nobody sees would hold up the page.
          <li key={transcript.id} className="wrap-anywhere py-2 pr-37 pl-3">
            {transcript.text}
          </li>
        ),
      )}
    </ul>
  );
}, showsTheSame);

function showsTheSame(one: TranscriptMinuteProps, other: TranscriptMinuteProps): boolean {
  return Object.entries(other).every(([name, value]) => {
    const before = one[name as keyof TranscriptMinuteProps];
    return name === "transcripts" ? hasSameMembers(one.transcripts, other.transcripts) : before === value;
  });
}

function hasSameMembers(one: readonly TranscriptItem[], other: readonly TranscriptItem[]): boolean {
  return one.length === other.length && one.every((item, place) => item === other[place]);
}

/** By the minute in which they began. A line more or less leaves all other minutes as they were. */
export function groupByMinute(
  items: readonly TranscriptItem[],
): ReadonlyMap<string, readonly TranscriptItem[]> {
  const minutes = new Map<string, TranscriptItem[]>();
  for (const item of items) {
    const minute = item.start_time.slice(0, "2027-01-01T09:00".length);
    const there = minutes.get(minute);
    if (there) there.push(item);
    else minutes.set(minute, [item]);
  }
  return minutes;
}
