import { readFileSync, writeFileSync } from "node:fs";
import { z } from "zod";

const desktopData = z.object({
  /** The first line of each is its title. */
  notes: z.array(z.string()),
  chosenNote: z.number(),
  reminders: z.array(z.object({ text: z.string(), isDone: z.boolean() })),
  newReminder: z.string(),
  /** The names of the applications that are open, the foremost last. */
  open: z.array(z.string()),
  /** The element that the keyboard writes to. */
  focused: z.string(),
});

export type DesktopData = z.infer<typeof desktopData>;

const FIRST_DESKTOP: DesktopData = {
  notes: [
    "Shopping\nBread, lemons, coffee",
    "Garden\nThe roses want cutting before March.\nAsk Ines for seeds.",
    "Reading list\nA history of maps",
  ],
  chosenNote: 0,
  reminders: [
    { text: "Water the plants", isDone: true },
    { text: "Send the signed contract", isDone: false },
    { text: "Book the train to Lyon", isDone: false },
  ],
  newReminder: "",
  open: ["Reminders"],
  focused: "",
};

/** What stands on the desktop outlasts the driver, as the user's own applications do. */
export function readDesktop(file: string): DesktopData {
  try {
    return desktopData.parse(JSON.parse(readFileSync(file, "utf8")));
  } catch {
    // The first time, or the file is of another version.
    return structuredClone(FIRST_DESKTOP);
  }
}

export function writeDesktop(file: string, data: DesktopData): void {
  writeFileSync(file, JSON.stringify(data));
}
