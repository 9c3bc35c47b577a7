/*
 * Draws a narrow strip with a coloured band for each stretch of changed text. After layout it
 * measures the highlighted elements within the editor, turns their places into percentages of its
 * height, and has them merged into bands that don't overlap. It measures again when the editor or
 * the scroll area changes size, and starts over when the key or a selector changes.
 */
import { useEffect, useState } from "react";
import { cn } from "@/client/kit/cn";
import { type DiffMarker, joinNearMarkers, mergeDiffMarkers } from "./diff-markers";

interface VersionDiffOverviewProps {
  /** Another one for each text that the editor shows. */
  readonly editorUpdateKey: number;
  readonly className?: string;
  /**
   * This one and the editor's are looked up in the whole document, where the first match counts;
   * the two for changes apply only inside the editor.
   */
  readonly scrollAreaSelector?: string;
  readonly canvasEditorSelector?: string;
  readonly diffAddedSelector?: string;
  readonly diffRemovedSelector?: string;
}

interface Overview {
  readonly markers: readonly DiffMarker[];
  /**
   * In pixels, unlike the markers, which are percentages.
   */
  readonly editorHeight: number;
  readonly isLongerThanView: boolean;
}

/** Marks at the edge of a text where it changed, for its whole length at once. */
export function VersionDiffOverview({
  editorUpdateKey,
  className,
  scrollAreaSelector = ".version-history-scroll-area",
  canvasEditorSelector = ".version-history-editor",
  diffAddedSelector = ".diff-added",
  diffRemovedSelector = ".diff-removed",
}: VersionDiffOverviewProps) {
  const [overview, setOverview] = useState<Overview | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has its changes elsewhere.
  useEffect(() => {
    const area = document.querySelector<HTMLElement>(scrollAreaSelector);
    const editor = document.querySelector<HTMLElement>(canvasEditorSelector);
    // Nothing is observed then, and the next try comes only when a dependency changes.
    if (!area || !editor) return;
    const measure = () => {
      const frame = editor.getBoundingClientRect();
      // Joins the markers of one type first, so that where types overlap, the merging compares the
      // heights of whole stretches and not of single lines.
      const find = (selector: string, type: DiffMarker["type"]) =>
        joinNearMarkers(
          Array.from(editor.querySelectorAll(selector), (element) => {
            const { top, height } = element.getBoundingClientRect();
            // In an editor 2000 pixels high, a change 500 pixels below its top and 40 high gets
            // top 25 and height 2. Both rectangles move together when the area scrolls, so the
            // scroll position doesn't matter.
            const percent = (pixels: number) => (pixels / frame.height) * 100;
            return { top: percent(top - frame.top), height: percent(height), type };
          }),
        );
      const markers = [...find(diffAddedSelector, "added"), ...find(diffRemovedSelector, "removed")];
      setOverview({
        markers: mergeDiffMarkers(markers),
        editorHeight: frame.height,
        isLongerThanView: area.clientHeight < frame.height,
      });
    };
    // The window gets another size, and pictures come late.
    const observer = new ResizeObserver(measure);
    // Observing triggers a first call by itself, so there is no separate call to measure.
    observer.observe(editor);
    observer.observe(area);
    return () => observer.disconnect();
  }, [editorUpdateKey, scrollAreaSelector, canvasEditorSelector, diffAddedSelector, diffRemovedSelector]);

  if (!overview || overview.markers.length === 0) return null;
  // A text longer than the view has its whole length pressed into the strip, so a change halfway
  // down shows in the middle. A shorter one gets a strip of its own height.
  const { markers, editorHeight, isLongerThanView } = overview;
  return (
    <div
      aria-hidden
      className={cn("pointer-events-none w-2", className)}
      style={{ height: isLongerThanView ? "100%" : editorHeight }}
    >
      <div
        className="relative top-8"
        style={{ height: isLongerThanView ? "calc(100% - 2rem)" : editorHeight }}
      >
        {markers.map(({ top, height, type }) => (
          <div
            key={top}
            className={cn(
              "absolute right-0.5 min-h-1 w-1 rounded-full",
              type === "added" ? "bg-added-edge" : "bg-removed-edge",
            )}
            style={{ top: `${top}%`, height: `${height}%` }}
          />
        ))}
      </div>
    </div>
  );
}
