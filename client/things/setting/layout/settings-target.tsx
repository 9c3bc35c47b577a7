import { useLocation } from "@tanstack/react-router";
import { type ComponentProps, useEffect, useRef, useState } from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import type { PlaceInView } from "@/client/core/ui/place-in-view";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";
import { cn } from "@/client/kit/cn";
import {
  type SettingsSearchEntry,
  settingsAnchorId,
} from "@/client/things/setting/search-entries/settings-search-entry";

const HIGHLIGHT_MS = 3000;

/** Asks a target that the address names already to show itself once more. */
const REPLAY_EVENT = "korvel-settings-target-replay";

export interface SettingsTargetProps extends Omit<ComponentProps<"div">, "id" | "ref"> {
  readonly setting: Pick<SettingsSearchEntry, "id">;
  /** False while what stands above the target is still loading and would push it away. */
  readonly isReady?: boolean;
  /** Revealed, without taking the focus, by an address that names no setting at all. */
  readonly isLegacyTarget?: boolean;
  readonly scrollBlock?: PlaceInView | undefined;
}

/** Where links to a setting lead: it scrolls into view and stands out for a moment. Draws a `div`. */
export function SettingsTarget({
  setting,
  isReady = true,
  isLegacyTarget = false,
  scrollBlock = "center",
  className,
  ...props
}: SettingsTargetProps) {
  const anchor = settingsAnchorId(setting.id);
  const hash = useLocation({ select: (location) => location.hash });
  const isMatched = hash === anchor;
  const isActive = isMatched || (hash === "" && isLegacyTarget);
  const element = useRef<HTMLDivElement>(null);
  const [isHighlighted, setIsHighlighted] = useState(false);
  /** What had the focus when the address began to name the setting, such as a link to it. */
  const asker = useRef<Element>(null);

  useEffect(() => {
    if (isMatched) asker.current = document.activeElement;
  }, [isMatched]);
  useEffect(() => {
    const target = element.current;
    if (!target || !isActive || !isReady) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const reveal = () => {
      scrollSmoothly(target, scrollBlock);
      if (isMatched) focusAfterWait(target, asker.current);
      setIsHighlighted(true);
      clearTimeout(timer);
      timer = setTimeout(() => setIsHighlighted(false), HIGHLIGHT_MS);
    };
    const replay = () => {
      asker.current = document.activeElement;
      reveal();
    };
    const frame = requestAnimationFrame(reveal);
    target.addEventListener(REPLAY_EVENT, replay);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      target.removeEventListener(REPLAY_EVENT, replay);
      setIsHighlighted(false);
    };
  }, [isActive, isReady, isMatched, scrollBlock]);

  return (
    <div
      {...props}
      ref={element}
      id={anchor}
      tabIndex={-1}
      data-setting-id={setting.id}
      data-setting-target-active={isActive && isHighlighted}
      className={cn(
        "relative isolate scroll-mt-6 outline-none",
        "before:pointer-events-none before:absolute before:-inset-x-2 before:inset-y-0.5 before:-z-10 before:rounded-lg before:bg-primary/10 before:opacity-0 before:transition-opacity before:duration-200 before:ease-out motion-reduce:before:transition-none dark:before:bg-primary/15",
        "data-[setting-target-active=true]:before:opacity-100",
        className,
      )}
    />
  );
}

export function replaySettingsTarget(target: Element): void {
  target.dispatchEvent(new Event(REPLAY_EVENT));
}
