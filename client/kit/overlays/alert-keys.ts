import type { AlertOptions } from "./global-alert";

type Shortcuts = Pick<AlertOptions, "confirmShortcut" | "secondaryShortcut">;

export interface AlertKeyPress {
  key: string;
  hasMod: boolean;
  hasShiftOrAlt: boolean;
  isComposing: boolean;
  /** A focused button answers to Enter itself. */
  isOnButton: boolean;
}

/** What a key press in the alert asks for, if anything. Confirming wins where both would answer. */
export function alertKeyAction(
  press: AlertKeyPress,
  { confirmShortcut, secondaryShortcut }: Shortcuts,
): "confirm" | "cancel" | undefined {
  const { key, hasMod } = press;
  if ((key !== "Enter" && key !== "Backspace") || press.isComposing || press.hasShiftOrAlt) return undefined;
  if (key === "Enter" && !hasMod && press.isOnButton) return undefined;
  if (key === "Enter" && confirmShortcut === (hasMod ? "mod-enter" : "enter")) return "confirm";
  if (!hasMod && secondaryShortcut === key.toLowerCase()) return "cancel";
  return undefined;
}
