import { autoUpdate, computePosition, flip, hide, offset, shift } from "@floating-ui/dom";
import { type Editor, posToDOMRect } from "@tiptap/core";
import { type ComponentProps, type MouseEvent, useEffectEvent, useLayoutEffect, useRef } from "react";
import { cn } from "@/client/kit/cn";
import type { FloatingPanelProps } from "./floating-panel";

const GAP_PX = 8;
const MIDDLEWARE = [offset(GAP_PX), flip({ padding: GAP_PX }), shift({ padding: GAP_PX })];

export type PlacedPanelProps = Omit<ComponentProps<"div">, keyof FloatingPanelProps> &
  Omit<FloatingPanelProps, "menuKey" | "shouldShow">;

/** Keeps its place beside the selection while text changes and pages scroll. */
export function PlacedPanel({
  editor,
  anchor = selectionRect,
  placement = "top",
  middleware = MIDDLEWARE,
  className,
  ...props
}: PlacedPanelProps) {
  const panel = useRef<HTMLDivElement>(null);

  const place = useEffectEvent(async (element: HTMLElement) => {
    const reference = {
      getBoundingClientRect: () => anchor(editor),
      contextElement: editor.view.dom,
    };
    const { x, y, middlewareData } = await computePosition(reference, element, {
      placement,
      middleware: [...middleware, hide()],
    });
    element.style.left = `${x}px`;
    element.style.top = `${y}px`;
    element.style.visibility = middlewareData.hide?.referenceHidden ? "hidden" : "";
  });

  useLayoutEffect(() => {
    const element = panel.current;
    if (!element) return undefined;
    const update = () => {
      if (!editor.isDestroyed) void place(element);
    };
    const endUpdates = autoUpdate(editor.view.dom, element, update);
    editor.on("transaction", update);
    return () => {
      endUpdates();
      editor.off("transaction", update);
    };
  }, [editor]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only follows what happens to the controls inside.
    <div
      {...props}
      ref={panel}
      className={cn("absolute top-0 left-0 z-40 w-max", className)}
      onMouseDown={keepFocusInText}
      onKeyDown={(event) => {
        // Menus that the panel opened have closed for themselves.
        const isOwn = event.target instanceof Node && event.currentTarget.contains(event.target);
        if (event.key === "Escape" && isOwn) editor.commands.focus();
      }}
    />
  );
}

function selectionRect({ view, state: { selection } }: Editor): DOMRect {
  return posToDOMRect(view, selection.from, selection.to);
}

/** The others see the caret for as long as the text has the focus, and what is selected stays marked. */
function keepFocusInText(event: MouseEvent): void {
  const isField = event.target instanceof Element && event.target.closest("input, textarea, label, a");
  if (!isField) event.preventDefault();
}
