/*
 * Measures the container, the text and the popover, and keeps the layout that placeCommentPopover
 * makes of them as state. It measures once when the effect starts, then after resizing, scrolling
 * and editor transactions, at most once per animation frame. The state also says whether the
 * commented passage can still be found.
 */
import { type Editor, posToDOMRect } from "@tiptap/core";
import { useEffect, useEffectEvent, useState } from "react";
import type { CommentAnchor } from "@/api/types";
import { resolveCommentAnchor } from "@/client/editor/comments/comment-anchor";
import { isDocked, placeCommentPopover, START_LAYOUT } from "./popover-geometry";

interface PopoverPlace {
  readonly editor: Editor | null;
  readonly container: HTMLElement | null;
  readonly popover: HTMLElement | null;
  readonly anchor: CommentAnchor | null;
  /** Called when the popover comes to stand beside the text. */
  readonly onDock: (editor: Editor, anchor: CommentAnchor) => void;
}

/** Keeps a comment popover beside its text while that is written in, scrolled and given more or less room. */
export function useCommentPopoverLayout({ editor, container, popover, anchor, onDock }: PopoverPlace) {
  const [state, setState] = useState({ layout: START_LAYOUT, sourceAvailable: true });
  // Calls the latest onDock without making it a dependency, so a new callback doesn't set up the
  // effect again.
  const dock = useEffectEvent(onDock);

  useEffect(() => {
    if (!editor || editor.isDestroyed || !container || !popover || !anchor) return undefined;
    const text = editor.view.dom;
    let frame: number | undefined;
    let wasDocked = false;

    const place = () => {
      // Cleared first, else placeSoon would take this frame for a pending one and never ask for
      // another.
      frame = undefined;
      if (editor.isDestroyed) return;
      const surroundings = {
        container: container.getBoundingClientRect(),
        document: text.getBoundingClientRect(),
        popoverHeight: popover.offsetHeight,
      };
      const docked = isDocked(surroundings);
      // Fires on the change to docked only: at the start if there is room, and again after each
      // spell of floating.
      if (docked && !wasDocked) dock(editor, anchor);
      wasDocked = docked;
      const range = resolveCommentAnchor(editor.state, anchor);
      const source = range && {
        box: posToDOMRect(editor.view, range.from, range.to),
        firstLineBottom: editor.view.coordsAtPos(range.from).bottom,
      };
      const next = {
        layout: placeCommentPopover(surroundings, source ?? undefined),
        sourceAvailable: range !== null,
      };
      // Handing back the current object lets React skip a render when nothing moved.
      setState((current) => (isSame(current, next) ? current : next));
    };
    const placeSoon = () => {
      frame ??= requestAnimationFrame(place);
    };
    const followScrolling = ({ target }: Event) => {
      // Scroll events of elements don't bubble, hence the capturing listener on the window.
      // Scrolling that can't move the text, such as inside the popover, is ignored.
      if (target instanceof Node && target.contains(text)) placeSoon();
    };

    place();
    const observer = new ResizeObserver(placeSoon);
    for (const element of [container, text, popover]) observer.observe(element);
    window.addEventListener("scroll", followScrolling, { capture: true, passive: true });
    editor.on("transaction", placeSoon);
    return () => {
      if (frame !== undefined) cancelAnimationFrame(frame);
      observer.disconnect();
      window.removeEventListener("scroll", followScrolling, { capture: true });
      editor.off("transaction", placeSoon);
    };
  }, [editor, container, popover, anchor]);

  return state;
}

type State = ReturnType<typeof useCommentPopoverLayout>;

function isSame(one: State, other: State): boolean {
  const places = ["left", "top", "width", "maxHeight"] as const;
  return (
    one.sourceAvailable === other.sourceAvailable &&
    places.every((name) => one.layout[name] === other.layout[name])
  );
}
