/*
 * Shows a small label beside a control after a delay. EditorTooltip either passes its children
 * through or wraps them in Hint, which listens for pointer and focus and keeps the timer. Once
 * shown, Label is drawn into the body and keeps itself placed against the wrapper for as long as
 * it is mounted.
 */
import {
  autoUpdate,
  type ComputePositionConfig,
  computePosition,
  flip,
  offset,
  shift,
} from "@floating-ui/dom";
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { ShortcutKey } from "./shortcut-key";

const DELAY_MS = 500;
/**
 * Both the distance from the control and the least distance from the edge of the view.
 */
const GAP_PX = 8;

export interface EditorTooltipProps {
  readonly children: ReactNode;
  readonly enabled?: boolean;
  readonly title?: string | undefined;
  /** The names of its keys, in the order in which they are shown. */
  readonly shortcut?: readonly string[] | undefined;
  /**
   * Laid over the defaults key by key: a middleware list given here replaces the whole default
   * list, gap included.
   */
  readonly floatingOptions?: Partial<ComputePositionConfig> | undefined;
}

/** Says what a control of the editor's menus does, once the pointer or the focus has rested on it. */
export function EditorTooltip({ enabled = true, ...props }: EditorTooltipProps) {
  // Switching this changes the tree around the children, so React mounts them anew and their state
  // is lost.
  return enabled ? <Hint {...props} /> : props.children;
}

function Hint({ children, title, shortcut, floatingOptions }: Omit<EditorTooltipProps, "enabled">) {
  // State instead of a ref, because Label needs the element as a prop during rendering.
  const [wrapper, setWrapper] = useState<HTMLElement | null>(null);
  const [isShown, setIsShown] = useState(false);
  const timer = useRef(0);
  // A control that goes away during the wait must not leave its timer running.
  useEffect(() => () => clearTimeout(timer.current), []);

  // Each call starts the wait over: with the pointer in at 0 ms and the focus at 300 ms, the label
  // comes at 800 ms.
  const showSoon = () => {
    clearTimeout(timer.current);
    timer.current = window.setTimeout(() => setIsShown(true), DELAY_MS);
  };
  // Either leaving or blurring is enough, even if the other still holds.
  const hide = () => {
    clearTimeout(timer.current);
    setIsShown(false);
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only follows what happens to the control inside.
    <span
      ref={setWrapper}
      className="inline-flex min-w-0"
      onPointerEnter={showSoon}
      onPointerLeave={hide}
      onFocus={showSoon}
      onBlur={hide}
    >
      {children}
      {wrapper && isShown && (title || shortcut) && (
        <Label anchor={wrapper} title={title} shortcut={shortcut} floatingOptions={floatingOptions} />
      )}
    </span>
  );
}

interface LabelProps extends Omit<EditorTooltipProps, "enabled" | "children"> {
  readonly anchor: HTMLElement;
}

function Label({ anchor, title, shortcut, floatingOptions }: LabelProps) {
  const label = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const element = label.current;
    if (!element) return undefined;
    // The function that autoUpdate returns is also the effect's cleanup, so tracking stops on
    // unmount. A new floatingOptions object at each render would start it over each time.
    return autoUpdate(anchor, element, async () => {
      const { x, y, placement } = await computePosition(anchor, element, {
        placement: "top",
        strategy: "fixed",
        middleware: [offset(GAP_PX), flip(), shift({ padding: GAP_PX })],
        ...floatingOptions,
      });
      // The side finally taken, which flip may have turned from top to bottom.
      element.dataset.placement = placement;
      element.style.left = `${x}px`;
      element.style.top = `${y}px`;
    });
  }, [anchor, floatingOptions]);

  // In the body, the label isn't clipped by a menu that hides its overflow.
  return createPortal(
    // The control has its own name.
    <div
      ref={label}
      aria-hidden
      className="pointer-events-none fixed top-0 left-0 z-99999 flex w-max items-center gap-2 rounded-md bg-popover px-1.5 py-1 opacity-100 shadow-popover transition-opacity duration-200 ease-in-out starting:opacity-0"
    >
      {title && <span className="font-medium text-muted-foreground text-xs">{title}</span>}
      {shortcut && (
        <span className="flex gap-0.5">
          {shortcut.map((key) => (
            <ShortcutKey key={key}>{key}</ShortcutKey>
          ))}
        </span>
      )}
    </div>,
    document.body,
  );
}
