import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { useEditorState } from "@tiptap/react";
import { Skeleton } from "@/client/kit/feedback/skeleton";

const LINE_WIDTHS = ["w-11/12", "w-full", "w-4/5", "w-2/5"];

/**
 * Keeps the place of a document's text while the others' part of it is awaited: not for a moment's wait, and only until
 * there is a text, be it the first word that somebody writes here. Asked by a style rule whether the text is empty, the
 * browser would look through all of it with each new line, even long after this is gone.
 */
export function TextOnItsWay({ editor }: { readonly editor: Editor }) {
  const isEmpty = useEditorState({ editor, selector: ({ editor: { state } }) => isEmptyLine(state.doc) });
  if (!isEmpty) return null;
  return (
    <div
      role="status"
      aria-label="Loading"
      className="pointer-events-none absolute inset-x-0 top-0 opacity-100 transition-opacity delay-300 starting:opacity-0"
    >
      {LINE_WIDTHS.map((width) => (
        <Skeleton key={width} className={`mt-2.5 mb-4 h-3.5 ${width}`} />
      ))}
    </div>
  );
}

function isEmptyLine({ childCount, firstChild }: Node): boolean {
  return childCount === 1 && firstChild?.type.name === "paragraph" && firstChild.childCount === 0;
}
