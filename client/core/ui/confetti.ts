import type { Options } from "canvas-confetti";
import { useEffect, useRef } from "react";

/** Clicks that follow each other within it make the bursts grow. */
const PAUSE_MS = 1000;
const EMOJI_SCALE = 2;
/** Above dialogs and everything else that floats. */
const TOP_LAYER = 9999;

export interface ConfettiBurst extends Pick<Options, "angle" | "colors" | "drift" | "gravity" | "ticks"> {
  readonly particleCount: number;
  readonly spread: number;
  readonly startVelocity: number;
  /** As fractions of the window's width and height. */
  readonly origin: { readonly x: number; readonly y: number };
  /** Plain paper without them. */
  readonly emojis?: readonly string[];
}

/** Throws confetti; nothing moves for people who ask their system for less motion. */
export async function fireConfetti({ emojis = [], origin, ...burst }: ConfettiBurst): Promise<void> {
  const { default: confetti } = await import("canvas-confetti");
  const shapes = emojis.map((text) => confetti.shapeFromText({ text, scalar: EMOJI_SCALE }));
  await confetti({
    ...burst,
    ...(shapes.length > 0 && { shapes, scalar: EMOJI_SCALE }),
    origin: { ...origin },
    zIndex: TOP_LAYER,
    disableForReducedMotion: true,
  });
}

/** What is only for fun may fail in silence. */
export function throwPlayfully(burst: ConfettiBurst): void {
  fireConfetti(burst).catch(() => {});
}

/** A click handler that throws confetti from the pointer, more of it the faster one clicks. */
export function useConfettiBurst(
  emojis?: readonly string[],
  fire: (burst: ConfettiBurst) => void = throwPlayfully,
): (event: { readonly clientX: number; readonly clientY: number }) => void {
  const clicks = useRef(0);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  return ({ clientX, clientY }) => {
    clicks.current += 1;
    clearTimeout(pause.current);
    pause.current = setTimeout(() => {
      clicks.current = 0;
    }, PAUSE_MS);
    fire({
      particleCount: Math.min(3 * clicks.current, 80),
      spread: 40 + 10 * clicks.current,
      startVelocity: 15 + 3 * clicks.current,
      gravity: 0.7,
      origin: { x: clientX / window.innerWidth, y: clientY / window.innerHeight },
      emojis,
    });
  };
}
