import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import type { LlmModelOption } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { ModelDetailsCard } from "@/client/things/model/model-details-card";
import { type LlmModelDetailsPlacement, placeDetailsCard } from "./details-placement";

/** Items name the card as their description. */
export const DETAILS_CARD_ID = "llm-model-details";

interface LlmModelDetailsProps {
  readonly option: LlmModelOption;
  /** The row that the card speaks of. */
  readonly item: HTMLElement;
  readonly containerRef: RefObject<HTMLElement | null>;
}

/** The details card beside the menu, its pointer at the row it speaks of. Stands directly in the menu. */
export function LlmModelDetails({ option, item, containerRef }: LlmModelDetailsProps) {
  const cardRef = useRef<HTMLDivElement>(null);
  const [placement, setPlacement] = useState<LlmModelDetailsPlacement | null>(null);

  useLayoutEffect(() => {
    const place = () => {
      const { current: container } = containerRef;
      if (container && cardRef.current) setPlacement(placeDetailsCard(item, container, cardRef.current));
    };
    place();
    // The keyboard scrolls the list after it has moved on.
    document.addEventListener("scroll", place, { capture: true, passive: true });
    return () => document.removeEventListener("scroll", place, { capture: true });
  }, [item, containerRef]);

  const isLeft = placement?.side !== "right";
  return (
    <div
      ref={cardRef}
      id={DETAILS_CARD_ID}
      role="tooltip"
      className={cn(
        // Narrow windows have no room beside the menu.
        "pointer-events-none absolute w-75 rounded-lg bg-popover p-3 shadow-popover max-sm:hidden",
        isLeft ? "right-[calc(100%+8px)]" : "left-[calc(100%+8px)]",
        !placement && "invisible",
      )}
      style={{ top: placement?.top ?? 0 }}
    >
      <span
        className={cn(
          "absolute size-2 rotate-45 bg-popover",
          isLeft ? "-right-1 border-border border-t border-r" : "-left-1 border-border border-b border-l",
        )}
        style={{ top: (placement?.pointerTop ?? 0) - 4 }}
      />
      <ModelDetailsCard option={option} />
    </div>
  );
}
