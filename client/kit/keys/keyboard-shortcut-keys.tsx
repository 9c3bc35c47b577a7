/*
 * Draws a shortcut as a row of key caps and gives a name, as a tooltip and for screen readers, to
 * those whose label needs one.
 */
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { Kbd } from "./kbd";
import { formatKeyBinding, keyNames } from "./key-labels";

export interface KeyboardShortcutKeysProps {
  binding: ShortcutKeys | undefined;
  className?: string;
}

/** A shortcut as key caps that tell what each sign is called; draws nothing without a shortcut. */
export function KeyboardShortcutKeys({ binding, className }: KeyboardShortcutKeysProps) {
  if (!binding) return null;
  return (
    <span className={cn("inline-flex items-center gap-1", className)}>
      {formatKeyBinding(binding).map((label) => {
        // `keyNames` has lower-case keys: "Ctrl" is found as `ctrl`, while "K" has no entry and is
        // drawn as a bare cap.
        const name = keyNames[label.toLowerCase()];
        if (!name) return <Kbd key={label}>{label}</Kbd>;
        return (
          <Tooltip key={label} content={name}>
            <Kbd role="img" aria-label={name}>
              {label}
            </Kbd>
          </Tooltip>
        );
      })}
    </span>
  );
}
