/*
 * Lays out the notification cards in a column, front card last, and animates them between a
 * collapsed pile and a spread list. Pointer and keyboard focus both spread the pile, and spreading
 * also makes the rear cards clickable and pauses the cards' timers. Each card's place follows from
 * its index, where 0 is the front. Dismissals go to the host over the bridge, and the list itself
 * comes in from the parent.
 */
import { MotionConfig, motion } from "motion/react";
import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";
import { NotificationCard } from "./card/notification-card";
import { NotificationWindowShell } from "./window/notification-window-shell";

const APPEARANCE = {
  from: { x: 100, scale: 0.5, opacity: 0 },
  to: { x: 0, scale: 1, opacity: 1 },
  transition: { delay: 0.1, duration: 0.3 },
};
const STACK_SPRING = { type: "spring", stiffness: 420, damping: 34, mass: 0.8 } as const;
const COLLAPSED = { overlapPx: 44, smallerBy: 0.045, lowerByPx: 2 };
const EXPANDED_GAP_PX = 8;

/** What they ask is answered before anything else is done. */
const FIXED_TYPES: ReadonlySet<NotificationItem["type"]> = new Set([
  "should-stop-recording",
  "recording-will-auto-stop",
]);

/** The cards, front first, of which those behind show their edges only until the pointer comes. */
export function NotificationStack({ items }: { readonly items: readonly NotificationItem[] }) {
  // With no items the cards unmount, so hover, focus and forced interaction start afresh with the
  // next card.
  const [front] = items;
  return front ? <Cards items={items} front={front} /> : null;
}

interface CardsProps {
  readonly items: readonly NotificationItem[];
  readonly front: NotificationItem;
}

function Cards({ items, front }: CardsProps) {
  // A feature that isn't set counts as off.
  const isStacked = useFeaturesConfig().features.stacked_notification_window === true;
  const [isHovered, setHovered] = useState(false);
  // Set for focus that the browser shows as visible, so that a mouse click on a button doesn't
  // hold the stack open once the pointer has left.
  const [hasKeyboard, setHasKeyboard] = useState(false);
  const isExpanded = isHovered || hasKeyboard;
  // One flag for the whole window: whichever card reported last decides.
  const [isForced, setForced] = useState(false);
  const last = items.length - 1;
  return (
    <MotionConfig reducedMotion="user">
      <NotificationWindowShell
        isDragDisabled={isStacked || FIXED_TYPES.has(front.type)}
        isInteractionForced={isForced}
        onHover={setHovered}
      >
        <motion.div
          // A card that takes another's place slides in as the first did.
          key={isStacked ? "stack" : front.uuid}
          initial={front.noAnimation ? false : APPEARANCE.from}
          animate={APPEARANCE.to}
          transition={APPEARANCE.transition}
          className="flex flex-col"
          onFocus={({ target }) => setHasKeyboard(target.matches(":focus-visible"))}
          onBlur={() => setHasKeyboard(false)}
        >
          {items.toReversed().map((item, place) => {
            // Undoes the reversal. Of three cards, place 0 at the top of the column is index 2
            // with z-index 1, and place 2 at the bottom is the front, index 0 with z-index 3.
            const index = last - place;
            // Collapsed rear cards let the pointer through, so a visible edge can't be clicked by
            // accident.
            const takesClicks = isExpanded || index === 0;
            return (
              <motion.div
                key={item.uuid}
                layout="position"
                initial={false}
                animate={cardPlace({ index, isTop: place === 0, isExpanded })}
                transition={STACK_SPRING}
                style={{ zIndex: items.length - index, pointerEvents: takesClicks ? "auto" : "none" }}
                className="relative"
              >
                <NotificationCard
                  item={item}
                  isFront={index === 0}
                  isChatDisabled={isStacked}
                  isTimerPaused={isExpanded}
                  onDismiss={() =>
                    appBridge.send("notification-window:dismiss-notification", { uuid: item.uuid })
                  }
                  onForceInteraction={setForced}
                />
              </motion.div>
            );
          })}
        </motion.div>
      </NotificationWindowShell>
    </MotionConfig>
  );
}

interface CardPlace {
  readonly index: number;
  /** Nothing stands over it. */
  readonly isTop: boolean;
  readonly isExpanded: boolean;
}

/**
 * Margins join each card to the one above it, so the topmost has none. Collapsed, index 2 is
 * scaled to 1 - 0.045 * 2 = 0.91 and moved down by 4 px, while the front stays at full size with a
 * margin of -44 px that pulls it over its neighbour.
 */
function cardPlace({ index, isTop, isExpanded }: CardPlace) {
  if (isExpanded) return { marginTop: isTop ? 0 : EXPANDED_GAP_PX, scale: 1, y: 0 };
  const { overlapPx, smallerBy, lowerByPx } = COLLAPSED;
  return { marginTop: isTop ? 0 : -overlapPx, scale: 1 - smallerBy * index, y: lowerByPx * index };
}
