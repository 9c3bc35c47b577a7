/*
 * A note that an automation's instructions come from a Marketplace listing and can't be edited in
 * place. The name in it comes from the canvas's `source_template` through `publisherOf`, so the
 * sentence stays whole even when no creator is known.
 */
import type { Canvas } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface InstalledInstructionsNoteProps {
  readonly canvas: Canvas;
  readonly className?: string;
}

/** Says of an automation from the Marketplace who writes what it does. Draws a `p`. */
export function InstalledInstructionsNote({ canvas, className }: InstalledInstructionsNoteProps) {
  return (
    <p className={cn("flex gap-1.5 text-secondary-foreground text-xs", className)}>
      <Icon name="IconLock" size={14} className="mt-px shrink-0" />
      This automation was added from a Marketplace listing by {publisherOf(canvas)}. Instructions update
      automatically and can't be edited here.
    </p>
  );
}

function publisherOf({ source_template }: Canvas): string {
  const creator = source_template?.creator;
  // `||` and not `??`, so an empty display name also ends in "the publisher", just as a missing
  // template or creator does.
  return (creator && userDisplayName(creator)) || "the publisher";
}
