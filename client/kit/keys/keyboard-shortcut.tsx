import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Kbd } from "./kbd";
import { formatKeyBinding, joinKeyLabels } from "./key-labels";

export interface KeyboardShortcutProps {
  binding: ShortcutKeys | undefined;
  /** `subtle` shows all keys as one plain text. */
  variant?: "default" | "subtle";
  /** One cap for all keys instead of one for each. */
  singleItem?: boolean;
  className?: string;
}

/** The keys of a shortcut as key caps; draws nothing without a shortcut. */
export function KeyboardShortcut({
  binding,
  variant = "default",
  singleItem = false,
  className,
}: KeyboardShortcutProps) {
  if (!binding) return null;
  const labels = formatKeyBinding(binding);

  if (variant === "subtle") {
    return (
      <Kbd variant="subtle" className={className}>
        {joinKeyLabels(labels)}
      </Kbd>
    );
  }
  if (singleItem) return <Kbd className={className}>{labels.join(" ")}</Kbd>;
  return (
    <span className={cn("inline-flex items-center gap-0.5", className)}>
      {labels.map((label) => (
        <Kbd key={label}>{label}</Kbd>
      ))}
    </span>
  );
}
