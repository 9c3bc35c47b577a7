import { Skeleton } from "@/client/kit/feedback/skeleton";

const LINE_WIDTHS = ["w-11/12", "w-full", "w-4/5", "w-2/5"];

/**
 * Keeps the place of a document's text while the others' part of it is awaited: not for a moment's wait, and only until
 * there is a text, be it the first word that somebody writes here. Stands beside the editor in a `group/editor`.
 */
export function TextOnItsWay() {
  return (
    <div
      role="status"
      aria-label="Loading"
      className="pointer-events-none absolute inset-x-0 top-0 hidden opacity-100 transition-opacity delay-300 group-has-[.ProseMirror>p:only-child>br:only-child]/editor:block starting:opacity-0"
    >
      {LINE_WIDTHS.map((width) => (
        <Skeleton key={width} className={`mt-2.5 mb-4 h-3.5 ${width}`} />
      ))}
    </div>
  );
}
