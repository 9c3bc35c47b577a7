/*
 * Builds the panel's items for things that aren't attachments: the library, the terminal, the
 * canvas, its transcript and spaces. Library and terminal never change and are constants, while
 * the others are made anew from the state passed in. The ids have to stay in the form that
 * parsePanelTabId reads.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import type { SpaceKey } from "@/client/things/connection/space-keys";
import { canvasDisplayTitle } from "./canvas-display-title";
import type { PanelItem } from "./panel-item";

export const libraryPanelItem: PanelItem = {
  id: "library",
  kind: "library",
  label: "Library",
  icon: <Icon name="IconFiles" className="size-4" />,
};

export const terminalPanelItem: PanelItem = {
  id: "terminal",
  kind: "terminal",
  label: "Terminal",
  icon: <Icon name="IconConsoleSimple" className="size-4" />,
};

export function canvasPanelItem(canvas: Canvas, hasUnviewedContent: boolean): PanelItem {
  const { icon } = getCanvasIcon(canvas, "sm");
  return {
    id: "canvas",
    kind: "canvas",
    label: canvasDisplayTitle(canvas),
    icon: <>{icon}</>,
    hasUnviewedContent,
  };
}

/**
 * The recording state changes both subtitle and icon. While nothing is recorded, the spread adds
 * no subtitle key at all.
 */
export function transcriptPanelItem(isRecording: boolean, hasUnviewedContent = false): PanelItem {
  return {
    id: "transcript",
    kind: "transcript",
    label: "Transcript",
    ...(isRecording && { subtitle: "Recording" }),
    icon: <Icon name={isRecording ? "IconRecord" : "IconWaveform"} className="size-4" />,
    hasUnviewedContent,
  };
}

/**
 * The default name steps in when the caller's lookup gives undefined, as for a space whose name
 * isn't known yet.
 */
export function spacePanelItem(key: SpaceKey, name = "Space"): PanelItem {
  return {
    id: `space:${key}`,
    kind: "space",
    label: name,
    icon: <Icon name="IconPullRequest" className="size-4" />,
  };
}

interface TranscriptState {
  readonly hasRecording: boolean;
  readonly isTranscriptRecordingActive: boolean;
}

/** Whoever has only the canvas's link doesn't hear what was said for it. */
export function hasTranscriptTab(
  canvas: Canvas,
  { hasRecording, isTranscriptRecordingActive }: TranscriptState,
): boolean {
  // A recording that has just begun is enough, so the tab is there before any recording is
  // attached.
  return canvas.type === "detailed" && (hasRecording || isTranscriptRecordingActive);
}
