/*
 * Draws the content of a card about another canvas, from pulsing dots while loading to the
 * excerpt, the title or a plain notice.
 */
import type { CanvasPreview } from "@/client/editor/canvas-editor/canvas-api";
import { LinkExcerpt } from "./link-excerpt";

export type CanvasPreviewCardProps =
  { readonly state: "loading" } | { readonly state: "loaded"; readonly preview: CanvasPreview | null };

/**
 * The delays also serve as React keys, so they have to differ.
 */
const DOTS = ["", "[animation-delay:150ms]", "[animation-delay:300ms]"];

/** Shows the beginning of the canvas to which a link leads. */
export function CanvasPreviewCard(props: CanvasPreviewCardProps) {
  if (props.state === "loading") {
    return (
      <div role="status" aria-label="Loading" className="flex gap-1 py-1">
        {DOTS.map((delay) => (
          <span key={delay} className={`size-1.5 animate-pulse rounded-full bg-muted-foreground ${delay}`} />
        ))}
      </div>
    );
  }
  const { preview } = props;
  // Null means that loading ended without a preview, which differs from a canvas that is empty.
  if (!preview) return <p className="text-secondary-foreground">Preview unavailable</p>;
  if (preview.excerpt) return <LinkExcerpt>{preview.excerpt}</LinkExcerpt>;
  // Reached with an empty excerpt: { title: "Plan", excerpt: "" } shows "Plan", and an empty title
  // gives "Empty canvas".
  return <p className="text-secondary-foreground italic">{preview.title || "Empty canvas"}</p>;
}
