import { isMacUserAgent } from "@/client/core/device/device";

/** What a key press means while the user records a shortcut that works outside the client's windows. */
export type RecordedKey =
  | { readonly type: "cancel" }
  | { readonly type: "ignore" }
  | { readonly type: "accelerator"; readonly accelerator: string };

const CANCEL_KEYS = new Set(["Escape", "Backspace", "Delete"]);
const MODIFIER_KEYS = new Set(["Meta", "Control", "Alt", "Shift", "AltGraph", "OS"]);
/** Keys that can't carry a shortcut: they leave, clear or move the focus. */
const RESERVED_NAMES = new Set(["Escape", "Backspace", "Delete", "Tab"]);

const NAME_BY_CODE: Readonly<Record<string, string>> = {
  Space: "Space",
  Tab: "Tab",
  Enter: "Return",
  NumpadEnter: "Return",
  ArrowUp: "Up",
  ArrowDown: "Down",
  ArrowLeft: "Left",
  ArrowRight: "Right",
  Home: "Home",
  End: "End",
  PageUp: "PageUp",
  PageDown: "PageDown",
  Insert: "Insert",
  Delete: "Delete",
  Backspace: "Backspace",
  Escape: "Escape",
  Minus: "-",
  Equal: "=",
  Comma: ",",
  Period: ".",
  Slash: "/",
  Semicolon: ";",
  Quote: "'",
  BracketLeft: "[",
  BracketRight: "]",
  Backslash: "\\",
  Backquote: "`",
  NumpadAdd: "Plus",
  NumpadSubtract: "-",
  NumpadMultiply: "*",
  NumpadDivide: "/",
  NumpadDecimal: ".",
};

/** Names of a part of an accelerator, with its key cap on macOS and elsewhere. */
const CAPS: readonly (readonly [names: readonly string[], mac: string, other: string])[] = [
  [["Command", "Cmd", "Super", "Meta"], "⌘", "Win"],
  [["Control", "Ctrl"], "⌃", "Ctrl"],
  [["Alt", "Option"], "⌥", "Alt"],
  [["Shift"], "⇧", "Shift"],
  [["Return", "Enter"], "↵", "Enter"],
  [["Space"], "Space", "Space"],
  [["Up"], "↑", "↑"],
  [["Down"], "↓", "↓"],
  [["Left"], "←", "←"],
  [["Right"], "→", "→"],
  [["Escape", "Esc"], "Esc", "Esc"],
];

type PressedKey = Pick<KeyboardEvent, "key" | "code" | "metaKey" | "ctrlKey" | "altKey" | "shiftKey">;

/** The accelerator text that the desktop shell registers for a key press, such as "Command+Shift+K". */
export function keyEventToAccelerator(event: PressedKey, isMac = isMacUserAgent()): RecordedKey {
  if (CANCEL_KEYS.has(event.key)) return { type: "cancel" };
  if (MODIFIER_KEYS.has(event.key)) return { type: "ignore" };
  if (!event.metaKey && !event.ctrlKey && !event.altKey) return { type: "ignore" };

  const name = acceleratorName(event.code);
  if (!name || RESERVED_NAMES.has(name)) return { type: "ignore" };

  const parts = [
    event.metaKey && (isMac ? "Command" : "Super"),
    event.ctrlKey && "Control",
    event.altKey && "Alt",
    event.shiftKey && "Shift",
    name,
  ];
  return { type: "accelerator", accelerator: parts.filter(Boolean).join("+") };
}

/** The key caps that show an accelerator. */
export function acceleratorToDisplayKeys(accelerator: string, isMac = isMacUserAgent()): string[] {
  return accelerator
    .split("+")
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => {
      const caps = CAPS.find(([names]) => names.includes(part));
      if (!caps) return part;
      return isMac ? caps[1] : caps[2];
    });
}

function acceleratorName(code: string): string | undefined {
  const letterOrDigit = /^(?:Key([A-Z])|(?:Digit|Numpad)(\d))$/.exec(code);
  if (letterOrDigit) return letterOrDigit[1] ?? letterOrDigit[2];
  if (/^F(?:[1-9]|1\d|2[0-4])$/.test(code)) return code;
  return Object.hasOwn(NAME_BY_CODE, code) ? NAME_BY_CODE[code] : undefined;
}
