import { isMacPlatform } from "@/client/core/device/device";

/** The words or signs on keys that are called differently on a Mac, or that show a sign in place of their name. */
const LABELS: Readonly<Record<string, readonly [mac: string, other: string]>> = {
  Mod: ["⌘", "Ctrl"],
  Shift: ["⇧", "⇧"],
  Alt: ["⌥", "Alt"],
};

/** The cap of one key of a shortcut, such as "Mod" or "K". Draws a `kbd`. */
export function ShortcutKey({ children: name }: { readonly children: string }) {
  return (
    <kbd className="inline-flex h-5 min-w-5 items-center justify-center rounded-sm border border-border border-b-2 px-1 font-sans font-semibold text-[10px] text-secondary-foreground leading-none">
      {LABELS[name]?.[isMacPlatform() ? 0 : 1] ?? name}
    </kbd>
  );
}
