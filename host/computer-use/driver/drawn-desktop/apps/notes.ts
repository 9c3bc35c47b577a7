/*
 * Describes the Notes window as elements built afresh from the desktop's data, whose actions write
 * back to that same data. Nothing is saved or redrawn here; the caller does that after an action.
 * Positions count from the window's top left corner.
 */
import type { DesktopData } from "../desktop-data";
import type { Element } from "../element";
import type { App } from "./app";

const TEXT_ID = "note-text";

export const notes: App = {
  name: "Notes",
  bundleId: "com.example.notes",
  pid: 501,
  windowId: 11,
  bounds: { x: 90, y: 80, width: 640, height: 440 },
  menus: (data) => ({
    File: { "New Note": () => addNote(data), "Delete Note": () => deleteNote(data) },
  }),
  elements: (data) => [
    {
      role: "button",
      id: "new-note",
      label: "New Note",
      help: "Start an empty note",
      bounds: { x: 16, y: 44, width: 88, height: 26 },
      press: () => addNote(data),
    },
    ...data.notes.map((text, index) => noteRow(data, text, index)),
    ...(data.notes[data.chosenNote] === undefined ? [] : [noteText(data)]),
  ],
};

/**
 * Rows are 32 points apart: the third stands at 82 + 2 * 32 = 146.
 */
function noteRow(data: DesktopData, text: string, index: number): Element {
  return {
    role: "row",
    label: titleOf(text),
    isSelected: index === data.chosenNote,
    bounds: { x: 8, y: 82 + index * 32, width: 184, height: 30 },
    press: () => {
      data.chosenNote = index;
    },
  };
}

function noteText(data: DesktopData): Element {
  const text = data.notes[data.chosenNote] ?? "";
  const change = (next: string) => {
    data.notes[data.chosenNote] = next;
  };
  return {
    role: "text area",
    id: TEXT_ID,
    value: text,
    bounds: { x: 208, y: 44, width: 416, height: 380 },
    press: () => {
      data.focused = TEXT_ID;
    },
    // Reads the note again instead of using the text above, so that repeated typing on one element
    // adds up.
    type: (more) => change(`${data.notes[data.chosenNote] ?? ""}${more}`),
    eraseLast: () => change((data.notes[data.chosenNote] ?? "").slice(0, -1)),
  };
}

/**
 * An empty first line also gives "New Note", even if text follows below.
 */
function titleOf(text: string): string {
  return text.split("\n", 1)[0] || "New Note";
}

function addNote(data: DesktopData): void {
  data.notes.unshift("");
  data.chosenNote = 0;
  data.focused = TEXT_ID;
}

function deleteNote(data: DesktopData): void {
  data.notes.splice(data.chosenNote, 1);
  // Deleting the last of three notes moves the choice from 2 to 1; with no notes left it stays at
  // 0.
  data.chosenNote = Math.max(0, Math.min(data.chosenNote, data.notes.length - 1));
}
