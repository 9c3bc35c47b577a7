import { useEffect, useRef, useState } from "react";
import { getShortcutBinding, isShortcutId } from "@/client/core/shortcuts/shortcuts";
import { Tooltip } from "./tooltip";
import { type EditorTooltip, type EditorTooltipWatch, watchEditorTooltips } from "./watch-editor-tooltips";

/**
 * Gives tooltips to elements drawn outside the view tree, such as a document's own, and to those of lists too long for
 * a tooltip each: any element with the attribute `data-editor-tooltip`. Mounted once per page.
 */
export function EditorTooltipHost() {
  const [tooltip, setTooltip] = useState<EditorTooltip | null>(null);
  const watch = useRef<EditorTooltipWatch | null>(null);

  useEffect(() => {
    const current = watchEditorTooltips(setTooltip);
    watch.current = current;
    return () => current.end();
  }, []);

  if (!tooltip) return null;
  const { text, rect, side, align, shortcut } = tooltip;
  return (
    <Tooltip
      key={`${text} ${rect.x} ${rect.y}`}
      open
      side={side}
      align={align}
      keyboardBinding={isShortcutId(shortcut) ? getShortcutBinding(shortcut) : undefined}
      content={
        <span
          className="whitespace-pre-line"
          onPointerEnter={() => watch.current?.keep()}
          onPointerLeave={() => watch.current?.leave()}
        >
          {text}
        </span>
      }
    >
      <div
        aria-hidden
        className="pointer-events-none fixed"
        style={{ left: rect.x, top: rect.y, width: rect.width, height: rect.height }}
      />
    </Tooltip>
  );
}
