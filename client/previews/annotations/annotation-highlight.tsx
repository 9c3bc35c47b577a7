import type { AnnotationSelection, Rect } from "./geometry";

/** The frame around an annotated region. */
export function AnnotationRegionHighlight({ rect }: { readonly rect: Rect }) {
  return (
    <div
      aria-hidden
      data-annotation-highlight=""
      className="pointer-events-none absolute rounded-sm border-2 border-primary bg-primary/10"
      style={{ left: rect.x, top: rect.y, width: rect.width, height: rect.height }}
    />
  );
}

/** The same for whatever is selected; a point has only its marker. */
export function AnnotationSelectionHighlight({ selection }: { readonly selection: AnnotationSelection }) {
  return selection.kind === "region" ? <AnnotationRegionHighlight rect={selection.rect} /> : null;
}
