import { type ReactNode, useState } from "react";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { CanvasTranscriptContext } from "./canvas-transcript-context";
import { useTranscriptStore } from "./live/use-transcript-items";

interface CanvasTranscriptProviderProps {
  readonly canvasId: string;
  /** Whether the transcript is looked at. From the first look on it is kept up to date. */
  readonly active: boolean;
  readonly children: ReactNode;
}

/** Keeps the transcript of a canvas for all views of the canvas's page. */
export function CanvasTranscriptProvider({ canvasId, active, children }: CanvasTranscriptProviderProps) {
  const [wasActive, setWasActive] = useState(active);
  if (active && !wasActive) setWasActive(true);
  const provider = useCanvasDocumentProvider(canvasId);
  const store = useTranscriptStore({ canvasId, shouldPoll: true, shouldFetch: wasActive, provider });
  return <CanvasTranscriptContext value={store}>{children}</CanvasTranscriptContext>;
}
