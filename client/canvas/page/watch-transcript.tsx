import { useEffect, useState } from "react";
import { useCanvasTranscript } from "@/client/meetings/transcript/canvas-transcript-context";

interface WatchTranscriptProps {
  /** Whether the transcript is in sight. */
  readonly isShown: boolean;
  readonly onUnviewedChange: (isUnviewed: boolean) => void;
}

/** Tells whether more was said since the transcript was last looked at. */
export function WatchTranscript({ isShown, onUnviewedChange }: WatchTranscriptProps): null {
  const { transcriptItems } = useCanvasTranscript();
  const latest = transcriptItems.at(-1)?.end_time;
  const [seen, setSeen] = useState(latest);
  if (isShown && seen !== latest) setSeen(latest);
  const isUnviewed = !isShown && latest !== undefined && latest !== seen;
  useEffect(() => onUnviewedChange(isUnviewed), [isUnviewed, onUnviewedChange]);
  return null;
}
