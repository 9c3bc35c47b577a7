import { type RefObject, useEffect, useRef } from "react";
import { type ConfettiBurst, throwPlayfully } from "@/client/core/ui/confetti";

/** Bursts follow each other no faster than this. */
const PAUSE_MS = 50;

const BURST = {
  particleCount: 2,
  spread: 30,
  startVelocity: 10,
  gravity: 0.8,
  colors: ["#4A154B", "#36C5F0", "#2EB67D", "#ECB22E", "#E01E5A"],
} as const;

/** Strews a little confetti wherever the pointer goes in the window, but for one part of the page. */
export function usePointerConfetti(
  sparedPart: RefObject<HTMLElement | null>,
  fire: (burst: ConfettiBurst) => void = throwPlayfully,
): void {
  const lastBurstAt = useRef(0);
  useEffect(() => {
    const strew = ({ target, clientX, clientY }: PointerEvent) => {
      const now = performance.now();
      if (now - lastBurstAt.current < PAUSE_MS) return;
      if (target instanceof Node && sparedPart.current?.contains(target)) return;
      lastBurstAt.current = now;
      fire({
        ...BURST,
        colors: [...BURST.colors],
        origin: { x: clientX / window.innerWidth, y: clientY / window.innerHeight },
      });
    };
    window.addEventListener("pointermove", strew, { passive: true });
    return () => window.removeEventListener("pointermove", strew);
  }, [sparedPart, fire]);
}
