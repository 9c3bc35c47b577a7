import { type CSSProperties, memo } from "react";
import type { TranscriptItem } from "@/api/types";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { hasSameEntries } from "@/shared/plain-values";
import {
  EditableTranscriptSegment,
  SEGMENT_CLASSES,
  type TranscriptRowActions,
} from "./editable-transcript-segment";
import type { TranscriptSearchMatch } from "./find-in-transcript";

interface TranscriptStretchProps extends TranscriptRowActions {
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
 * What was said in five minutes. Lines come several times a second, and a long transcript has hours: so each stretch is
 * compared as a whole, and drawn again only when something in it has changed. Until it comes near it is text alone.
 */
export const TranscriptStretch = memo(function TranscriptStretch(props: TranscriptStretchProps) {
  const { transcripts, focusedIds, firstFocusedId, selectedIds, currentMatch, ...rest } = props;
  const { containerRef, isNearViewport } = useNearViewport<HTMLUListElement>();
  const isWhole = isNearViewport || firstFocusedId !== undefined || currentMatch !== undefined;
  return (
    <ul
      ref={containerRef}
      className="transcript-stretch"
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
          <li key={transcript.id} className={SEGMENT_CLASSES}>
            {transcript.text}
          </li>
        ),
      )}
    </ul>
  );
}, showsTheSame);

function showsTheSame(one: TranscriptStretchProps, other: TranscriptStretchProps): boolean {
  return Object.entries(other).every(([name, value]) => {
    const before = one[name as keyof TranscriptStretchProps];
    return name === "transcripts" ? hasSameEntries(one.transcripts, other.transcripts) : before === value;
  });
}

/** By the five minutes in which they began. A line more or less leaves all other stretches as they were. */
export function inStretches(
  items: readonly TranscriptItem[],
): ReadonlyMap<string, readonly TranscriptItem[]> {
  const stretches = new Map<string, TranscriptItem[]>();
  let [tens, isLate, stretch]: [string, boolean, TranscriptItem[]] = ["", false, []];
  for (const item of items) {
    // Read from its digits: to understand thousands of times would take longer than to draw a line.
    const { start_time: time } = item;
    const isLateHere = (time[TENS_LENGTH] ?? "") >= "5";
    if (!tens || isLateHere !== isLate || !time.startsWith(tens)) {
      [tens, isLate] = [time.slice(0, TENS_LENGTH), isLateHere];
      const name = `${tens}${isLate ? 5 : 0}`;
      stretch = stretches.get(name) ?? [];
      stretches.set(name, stretch);
    }
    stretch.push(item);
  }
  return stretches;
}

/** Of a time up to the tens of its minutes. */
const TENS_LENGTH = "2027-01-01T09:0".length;
