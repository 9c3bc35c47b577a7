/*
 * Turns accelerator text into a key press, and that press into an id that can serve as a map key.
 * Ids are built from the parsed press, so both functions accept and refuse the same text, and the
 * system name decides what Cmd means.
 */
import type { SystemInfo } from "../platform";
import type { PageKey } from "../window";

const MODIFIERS: Record<string, "control" | "alt" | "shift" | "meta" | "command"> = {
  cmd: "command",
  command: "command",
  cmdorctrl: "command",
  commandorcontrol: "command",
  ctrl: "control",
  control: "control",
  alt: "alt",
  option: "alt",
  shift: "shift",
  super: "meta",
  meta: "meta",
};

const NAMED_KEYS: Record<string, string> = {
  plus: "+",
  minus: "-",
  comma: ",",
  slash: "/",
  space: " ",
  esc: "Escape",
  return: "Enter",
  up: "ArrowUp",
  down: "ArrowDown",
  left: "ArrowLeft",
  right: "ArrowRight",
};

/** Reads "Shift+CmdOrCtrl+N" as the key press that it stands for on this system; undefined when it is none. */
export function parseAccelerator(accelerator: string, system: SystemInfo["name"]): PageKey | undefined {
  const parts = accelerator.split("+").map((part) => part.trim());
  const last = parts.pop();
  // "Ctrl++" splits into "Ctrl", "" and "", so it ends here; the plus key has to be written
  // "Ctrl+Plus".
  if (!last) return undefined;
  const key = { shift: false, control: false, alt: false, meta: false };
  for (const part of parts) {
    const modifier = MODIFIERS[part.toLowerCase()];
    if (!modifier) return undefined;
    // Even a plain "Cmd" becomes Control outside macOS.
    if (modifier === "command") key[system === "macos" ? "meta" : "control"] = true;
    else key[modifier] = true;
  }
  if (MODIFIERS[last.toLowerCase()]) return undefined;
  return { ...key, key: keyName(last) };
}

/** Two spellings of the same keys are one accelerator. */
export function acceleratorId(accelerator: string, system: SystemInfo["name"]): string | undefined {
  const key = parseAccelerator(accelerator, system);
  // The fixed order makes "Shift+Ctrl+N" and "ctrl+shift+n" both [false,true,false,true,"n"].
  return key && JSON.stringify([key.meta, key.control, key.alt, key.shift, key.key]);
}

function keyName(name: string): string {
  if (name.length === 1) return name.toLowerCase();
  return NAMED_KEYS[name.toLowerCase()] ?? name.charAt(0).toUpperCase() + name.slice(1);
}
