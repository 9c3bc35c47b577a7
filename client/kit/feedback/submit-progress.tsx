/*
 * Draws the line that `useSubmitProgressLine` picks, as a row that unfolds when there is one and
 * folds away when there is none. The row holds the text twice: a hidden status that screen readers
 * announce, and a visible label with a spinner that they skip. So the lines in between can change
 * the label without being read out.
 */
import { AnimatePresence, motion } from "motion/react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { useSubmitProgressLine } from "./submit-progress-line";
import { TextShimmer } from "./text-shimmer";

const ROW_SECONDS = 0.2;
const LABEL_SECONDS = 0.15;
/**
 * A label comes in from 4 px below and leaves to 4 px above, so each change moves upwards.
 */
const LABEL_SLIDE_PX = 4;

export interface SubmitProgressProps {
  /** A request is running. */
  active: boolean;
  /** Its real steps, in order. */
  phases: readonly string[];
  /** Light-hearted lines between them; an empty list shows the steps alone. */
  flavorPhases?: readonly string[];
  className?: string;
}

/** One line under a form that tells what a long request is doing. */
export function SubmitProgress({ active, phases, flavorPhases, className }: SubmitProgressProps) {
  const line = useSubmitProgressLine(active, phases, flavorPhases);
  // The outer `AnimatePresence` keeps the row in the page until it has folded away. The inner one
  // tells labels apart by `key`, and with `mode="wait"` the old one leaves before the new one
  // enters: 0.15 s each, 0.3 s for a change.
  return (
    <AnimatePresence initial={false}>
      {line && (
        <motion.div
          className={cn("overflow-hidden text-sm", className)}
          initial={{ opacity: 0, height: 0 }}
          animate={{ opacity: 1, height: "auto" }}
          exit={{ opacity: 0, height: 0 }}
          transition={{ duration: ROW_SECONDS }}
        >
          <span role="status" className="sr-only">
            {line.announcement}
          </span>
          <div aria-hidden className="flex items-center gap-2">
            <Icon name="IconLoader" size={14} className="shrink-0 animate-spin text-icon-stroke" />
            <AnimatePresence mode="wait" initial={false}>
              <motion.span
                key={line.label}
                initial={{ opacity: 0, y: LABEL_SLIDE_PX }}
                animate={{ opacity: 1, y: 0 }}
                exit={{ opacity: 0, y: -LABEL_SLIDE_PX }}
                transition={{ duration: LABEL_SECONDS }}
              >
                <TextShimmer as="span" className="text-sm">
                  {line.label}
                </TextShimmer>
              </motion.span>
            </AnimatePresence>
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
