/*
 * Shows the credits in a portal on the document body and feeds them the mouse. Once mounted, an
 * effect hands the canvas, the logo's markup and one shared pointer object to `playCredits`. The
 * canvas handlers write into that object without rendering again. Meanwhile `useKeysOf` holds
 * focus and keys until Escape calls `onClose`.
 */
import { type MouseEvent, useEffect, useEffectEvent, useRef } from "react";
import { createPortal } from "react-dom";
import { LogoMark } from "@/client/core/ui/logo-mark";
import type { CreditsPointer } from "./credits-show";
import { playCredits, type Screenshot } from "./play-credits";

/** Where the pointer is while it isn't over the window. */
const AWAY = { x: -1000, y: -1000 };

interface CreditsEasterEggProps {
  /** The window as it looked a moment ago. */
  readonly screenshot: Screenshot | null;
  readonly onClose: () => void;
}

/** The credits, over the whole window until Escape. */
export function CreditsEasterEgg({ screenshot, onClose }: CreditsEasterEggProps) {
  const dialog = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const logo = useRef<SVGSVGElement>(null);
  // Handlers must change this object in place: the running show was given it once and wouldn't
  // notice a replacement.
  const pointer = useRef<CreditsPointer>({ ...AWAY, clicked: false });

  useEffect(() => {
    if (!canvas.current || !logo.current) return undefined;
    // What this returns is the effect's cleanup, so a new screenshot ends the running show before
    // the next starts.
    return playCredits(canvas.current, logo.current.outerHTML, screenshot, pointer.current);
  }, [screenshot]);
  useKeysOf(dialog, onClose);

  const followPointer = (event: MouseEvent<HTMLCanvasElement>) => {
    const { left, top, width, height } = event.currentTarget.getBoundingClientRect();
    // From CSS pixels to those of the drawing: 1280 across a canvas shown 2560 wide but drawn 1920
    // wide gives 960.
    pointer.current.x = ((event.clientX - left) * event.currentTarget.width) / width;
    pointer.current.y = ((event.clientY - top) * event.currentTarget.height) / height;
  };
  return createPortal(
    <div
      ref={dialog}
      role="dialog"
      aria-modal
      aria-label="Demoscene Easter Egg"
      tabIndex={-1}
      className="fixed inset-0 z-9999 outline-none"
    >
      {/* Never seen: the squares gather on its lines. */}
      <LogoMark ref={logo} className="hidden" />
      <canvas
        ref={canvas}
        className="block size-full cursor-pointer bg-black [image-rendering:pixelated]"
        onPointerMove={followPointer}
        onPointerLeave={() => Object.assign(pointer.current, AWAY)}
        onClick={(event) => {
          // A tap may come with no move before it, so the place is set first.
          followPointer(event);
          pointer.current.clicked = true;
        }}
      />
    </div>,
    document.body,
  );
}

/** Keeps the keys from the page beneath, which gets the focus back in the end. */
function useKeysOf(dialog: { readonly current: HTMLElement | null }, onClose: () => void): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    event.stopPropagation();
    // Tab would move the focus out of the dialog.
    if (event.key === "Tab") event.preventDefault();
    if (event.key !== "Escape") return;
    event.preventDefault();
    onClose();
  });
  useEffect(() => {
    // Read before the dialog takes the focus, or there would be nothing to give it back to.
    const focused = document.activeElement;
    dialog.current?.focus();
    const listen = (event: KeyboardEvent) => handleKey(event);
    // Capturing on the window comes before handlers further down, so stopping the event there
    // keeps it from them.
    window.addEventListener("keydown", listen, { capture: true });
    return () => {
      window.removeEventListener("keydown", listen, { capture: true });
      if (focused instanceof HTMLElement) focused.focus();
    };
  }, [dialog]);
}
