/*
 * Floats the text controls beside the end of the selection and ties together what decides when
 * they are seen. showsTextMenu decides whether the panel applies, useSelectionRest hides it while
 * the selection still moves, and Mod+K opens its link popover.
 */
import { flip, offset, shift } from "@floating-ui/dom";
import type { Editor } from "@tiptap/core";
import { useState } from "react";
import { FloatingPanel } from "@/client/editor/menus/panel/floating-panel";
import { cn } from "@/client/kit/cn";
import { showsTextMenu } from "./shows-text-menu";
import { TextMenuControls } from "./text-menu-controls";
import { useLinkShortcut } from "./use-link-shortcut";
import { useSelectionRest } from "./use-selection-rest";

/**
 * Names the panel and also the transaction meta sent to it below. The two must stay the same
 * string.
 */
const MENU_KEY = "textMenu";
const GAP_PX = 12;
const MIDDLEWARE = [
  offset({ mainAxis: GAP_PX, crossAxis: GAP_PX }),
  flip({ padding: GAP_PX, fallbackAxisSideDirection: "end" }),
  shift({ padding: GAP_PX }),
];

export interface TextMenuProps {
  readonly editor: Editor;
  /** Begins a comment on the selected text. */
  readonly onComment?: (() => void) | undefined;
}

/** Formats the selected text, beside its end. */
export function TextMenu({ editor, onComment }: TextMenuProps) {
  const [isLinking, setIsLinking] = useState(false);
  const { isMoving, endMoving } = useSelectionRest(editor);

  useLinkShortcut(editor, () => {
    // The menu may still be hidden because the selection has just moved. Ending that first makes
    // the popover visible at once instead of after the rest time.
    endMoving();
    editor.view.dispatch(editor.state.tr.setMeta(MENU_KEY, "show"));
    setIsLinking(true);
  });

  return (
    <FloatingPanel
      editor={editor}
      menuKey={MENU_KEY}
      shouldShow={showsTextMenu}
      anchor={endOfSelection}
      placement="right-start"
      middleware={MIDDLEWARE}
      className={cn("transition-opacity starting:opacity-0", isMoving && "invisible opacity-0")}
    >
      <TextMenuControls
        editor={editor}
        isLinking={isLinking}
        onLinkingChange={setIsLinking}
        onComment={onComment}
      />
    </FloatingPanel>
  );
}

function endOfSelection({ view, state: { selection } }: Editor): DOMRect {
  // Side -1 measures at the character before the end. Where a line wraps at that position, the
  // menu stands at the end of the selected line, not at the start of the next.
  const { right, bottom } = view.coordsAtPos(selection.to, -1);
  return new DOMRect(right, bottom, 0, 0);
}
