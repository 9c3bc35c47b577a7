import type { Middleware, Placement } from "@floating-ui/dom";
import type { Editor } from "@tiptap/core";
import type { Transaction } from "@tiptap/pm/state";
import { type ReactNode, useEffect, useState } from "react";
import { PlacedPanel } from "./placed-panel";
import { useFocusWithin } from "./use-focus-within";

export interface FloatingPanelProps {
  readonly editor: Editor;
  /** A transaction that carries "show" under this key shows the panel at once. */
  readonly menuKey: string;
  /** Asked after every change in the editor, so the cheapest question comes first. */
  readonly shouldShow: (editor: Editor) => boolean;
  /** The area of the window beside which the panel belongs; that of the selection when not given. */
  readonly anchor?: (editor: Editor) => DOMRect;
  readonly placement?: Placement;
  readonly middleware?: Middleware[];
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/**
 * A panel beside what is selected in a document, for as long as its test passes and somebody works in the document
 * or in the panel. Its content exists only while it is shown.
 */
export function FloatingPanel({ editor, menuKey, shouldShow, ...panel }: FloatingPanelProps) {
  const [passes, setPasses] = useState(false);
  const { hasFocus, enter, leave } = useFocusWithin();

  useEffect(() => {
    const review = () => setPasses(shouldShow(editor));
    const follow = ({ transaction }: { readonly transaction: Transaction }) => {
      if (transaction.getMeta(menuKey) === "show") setPasses(true);
      // What is being composed isn't text yet.
      else if (!editor.view.composing) review();
    };
    review();
    if (editor.isFocused) enter();
    editor.on("transaction", follow);
    editor.on("focus", enter);
    editor.on("blur", leave);
    return () => {
      editor.off("transaction", follow);
      editor.off("focus", enter);
      editor.off("blur", leave);
    };
  }, [editor, menuKey, shouldShow, enter, leave]);

  if (!passes || !hasFocus) return null;
  return <PlacedPanel {...panel} editor={editor} onFocus={enter} onBlur={leave} />;
}
