/*
 * Describes the Reminders window: a field for new text, a button that adds it and a checkbox for
 * each reminder. Elements are built from the desktop's data and their actions change it in place,
 * so a caller must ask for the elements again to see the result.
 */
import type { DesktopData } from "../desktop-data";
import type { App } from "./app";

const NEW_ID = "new-reminder";

export const reminders: App = {
  name: "Reminders",
  bundleId: "com.example.reminders",
  pid: 502,
  windowId: 12,
  bounds: { x: 760, y: 180, width: 420, height: 460 },
  menus: (data) => ({ File: { "Clear Completed": () => clearCompleted(data) } }),
  elements: (data) => [
    {
      role: "text field",
      id: NEW_ID,
      label: "New reminder",
      value: data.newReminder,
      bounds: { x: 16, y: 44, width: 308, height: 28 },
      press: () => {
        data.focused = NEW_ID;
      },
      type: (text) => {
        data.newReminder += text;
      },
      eraseLast: () => {
        data.newReminder = data.newReminder.slice(0, -1);
      },
      // Confirming in the field and pressing "Add" do the same.
      confirm: () => addReminder(data),
    },
    {
      role: "button",
      label: "Add",
      help: "Put it on the list",
      bounds: { x: 336, y: 44, width: 68, height: 28 },
      press: () => addReminder(data),
    },
    ...data.reminders.map((reminder, index) => ({
      role: "checkbox" as const,
      label: reminder.text,
      value: reminder.isDone ? "done" : "open",
      isSelected: reminder.isDone,
      bounds: { x: 16, y: 88 + index * 32, width: 388, height: 28 },
      press: () => {
        // Changes the reminder itself, not a position, so an element from before a clearing can't
        // tick a neighbour.
        reminder.isDone = !reminder.isDone;
      },
    })),
  ],
};

function addReminder(data: DesktopData): void {
  // Text of spaces alone adds nothing, yet the field is still emptied.
  const text = data.newReminder.trim();
  if (text) data.reminders.push({ text, isDone: false });
  data.newReminder = "";
}

function clearCompleted(data: DesktopData): void {
  data.reminders = data.reminders.filter(({ isDone }) => !isDone);
}
