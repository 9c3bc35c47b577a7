/*
 * Checks how far a quit gets, what events focus and frame states raise, how accelerators are read
 * and which menu commands run. The quit and window tests create a new memory platform each time,
 * so no window or listener carries over. Events are collected as names in an array and compared as
 * a whole.
 */
import { describe, expect, it } from "vitest";
import { createMemoryPlatform } from "../memory/memory-platform";
import { acceleratorId, parseAccelerator } from "./accelerators";
import { chooseCommand } from "./shell-menus";

const options = { bounds: { width: 800, height: 600 }, pageArguments: [] };

describe("quitting", () => {
  // Opens one window, quits and tells how far that got. `refuse` names the event that gets
  // cancelled; with undefined none is.
  function quitWith(refuse: "before-quit" | "close" | "will-quit" | undefined) {
    const platform = createMemoryPlatform();
    const window = platform.windows.open(options);
    const events: string[] = [];
    const hear = (name: string) => (event: { cancel(): void }) => {
      // Recorded before the refusal, so a refused step still shows up in `events`.
      events.push(name);
      if (name === refuse) event.cancel();
    };
    platform.application.on("before-quit", hear("before-quit"));
    window.on("close", hear("close"));
    platform.application.on("will-quit", hear("will-quit"));
    platform.application.quit();
    return { events, ended: platform.ended.length, windows: platform.windows.all().length };
  }

  // The steps build on each other. A refused "close" keeps the window, and "will-quit" isn't
  // reached; a refusal at "will-quit" comes after the window has closed, hence 0 windows although
  // nothing ended.
  it.each([
    { refuse: undefined, events: ["before-quit", "close", "will-quit"], ended: 1, windows: 0 },
    { refuse: "before-quit", events: ["before-quit"], ended: 0, windows: 1 },
    { refuse: "close", events: ["before-quit", "close"], ended: 0, windows: 1 },
    { refuse: "will-quit", events: ["before-quit", "close", "will-quit"], ended: 0, windows: 0 },
  ] as const)("goes as far as it is let: refused at $refuse", ({ refuse, ...expected }) => {
    // `expected` is the row without `refuse`, which leaves the three fields that quitWith returns.
    expect(quitWith(refuse)).toEqual(expected);
  });
});

describe("windows", () => {
  it("have at most one focused window and tell both of a change", () => {
    const { windows } = createMemoryPlatform();
    const [first, second] = [windows.open(options), windows.open(options)];
    first.show();
    const events: string[] = [];
    first.on("blur", () => events.push("first blurred"));
    second.on("focus", () => events.push("second focused"));
    second.show();
    // Sorted, because the test leaves open which of the two windows tells first.
    expect(events.sort()).toEqual(["first blurred", "second focused"]);
    expect(windows.focused()).toBe(second);
    second.hide();
    // Hiding the focused window doesn't hand the focus back to the first one.
    expect(windows.focused()).toBeUndefined();
  });

  it("come back maximized from the task bar without telling of a new maximize", () => {
    const window = createMemoryPlatform().windows.open(options);
    const events: string[] = [];
    for (const name of ["maximize", "unmaximize", "minimize", "restore"] as const) {
      window.on(name, () => events.push(name));
    }
    window.maximize();
    window.minimize();
    // Goes back to the state before minimizing, here maximized, so "restore" is the one event of
    // this step.
    window.restore();
    expect(window.isMaximized()).toBe(true);
    window.unmaximize();
    expect(events).toEqual(["maximize", "minimize", "restore", "unmaximize"]);
  });
});

describe("accelerators", () => {
  it.each([
    ["Shift+CmdOrCtrl+N", "macos", { key: "n", shift: true, meta: true }],
    ["Shift+CmdOrCtrl+N", "windows", { key: "n", shift: true, control: true }],
    ["Alt+S", "windows", { key: "s", alt: true }],
    ["Cmd+Plus", "macos", { key: "+", meta: true }],
  ] as const)("reads %s on %s", (accelerator, system, keys) => {
    // Fills in the modifiers that a row leaves out, since toEqual tells false from a missing
    // field.
    const none = { shift: false, control: false, alt: false, meta: false };
    expect(parseAccelerator(accelerator, system)).toEqual({ ...none, ...keys });
  });

  it("refuses what is no shortcut and knows two spellings of one", () => {
    // No key after the plus, an unknown modifier and a modifier alone each give undefined rather
    // than an exception.
    expect(parseAccelerator("Ctrl+", "windows")).toBeUndefined();
    expect(parseAccelerator("Hyper+K", "windows")).toBeUndefined();
    expect(parseAccelerator("Shift", "windows")).toBeUndefined();
    // Case, the order of modifiers and Option for Alt make no difference to the id.
    expect(acceleratorId("alt+shift+s", "macos")).toBe(acceleratorId("Shift+Option+S", "macos"));
  });
});

it("never runs a disabled menu command", () => {
  const chosen: string[] = [];
  const menu = [
    {
      kind: "menu",
      label: "File",
      items: [
        { kind: "command", label: "Open", run: () => chosen.push("Open") },
        { kind: "command", label: "Save", enabled: false, run: () => chosen.push("Save") },
      ],
    },
  ] as const;
  expect(chooseCommand(menu, ["File", "Open"])).toBe(true);
  // The path leads to a disabled item, so the answer is false and `chosen` stays as it was.
  expect(chooseCommand(menu, ["File", "Save"])).toBe(false);
  expect(chosen).toEqual(["Open"]);
});
