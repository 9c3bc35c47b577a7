import { useEffect, useEffectEvent, useRef } from "react";

interface AutoDismissProgressProps {
  readonly durationMs: number;
  readonly isPaused: boolean;
  readonly onComplete: () => void;
}

/** The time that a card has left, as a line that shortens. */
export function AutoDismissProgress({ durationMs, isPaused, onComplete }: AutoDismissProgressProps) {
  const lineRef = useRef<HTMLDivElement>(null);
  const animationRef = useRef<Animation>(null);
  const complete = useEffectEvent(onComplete);
  useEffect(() => {
    // An animation of the style sheet would be over at once for people who want less motion, and the card with it.
    const animation = lineRef.current?.animate(
      { transform: ["scaleX(1)", "scaleX(0)"] },
      { duration: durationMs, fill: "forwards" },
    );
    if (!animation) return undefined;
    animationRef.current = animation;
    animation.onfinish = () => complete();
    return () => animation.cancel();
  }, [durationMs]);
  useEffect(() => {
    if (isPaused) animationRef.current?.pause();
    else animationRef.current?.play();
  }, [isPaused]);
  return (
    <div
      ref={lineRef}
      aria-hidden="true"
      className="absolute inset-x-0 bottom-0 h-0.5 origin-left bg-border-strong motion-reduce:invisible"
    />
  );
}
