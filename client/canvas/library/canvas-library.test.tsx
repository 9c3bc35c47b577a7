/*
 * Runs the canvas library in a real browser page with made-up items. openLibrary mounts it with
 * recording callbacks and returns ways to read them and to change the properties of the mounted
 * view; drag sends it drag events with real transfer data. The tests cover adding files, opening
 * items, the compact layout with its remembered sections, and a long list in which menus are
 * mounted sparingly.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { PanelItem } from "@/client/canvas/tabs/panel-item";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasLibrary, type CanvasLibraryProps } from "./canvas-library";

/**
 * The id follows from the label, so item("notes.md") has "file:notes.md". What is given in more
 * wins over these defaults.
 */
const item = (label: string, more: Partial<PanelItem> = {}): PanelItem => ({
  id: `file:${label}`,
  kind: "attachment",
  label,
  icon: <svg />,
  provenance: "source",
  ...more,
});

async function openLibrary(props: Partial<CanvasLibraryProps> = {}) {
  fakeService();
  const onSelect = vi.fn();
  // Each call is recorded and then rejects. The library has to cope with that, as Vitest reports
  // an unhandled rejection as an error.
  const onAddFiles = vi.fn(async (files: File[]) => {
    throw new Error(`The page tells that ${files.length} failed`);
  });
  // Later properties win: those of a change over those of the opening, and these over the
  // defaults. So onAddFiles: undefined takes the callback away.
  const library = (more: Partial<CanvasLibraryProps> = {}) => (
    <CanvasLibrary items={[]} onSelect={onSelect} onAddFiles={onAddFiles} {...props} {...more} />
  );
  const { rerender } = await openView(library(), { user: ana });
  return {
    onSelect,
    // One list of names for each call, so two files added together would differ from two added one
    // after the other.
    addedFiles: () => onAddFiles.mock.calls.map(([files]) => files.map(({ name }) => name)),
    change: (more: Partial<CanvasLibraryProps>) => rerender(library(more)),
  };
}

/**
 * The event starts at the heading and bubbles up to whatever listens around it. It is cancelable,
 * so defaultPrevented on the returned event tells whether the library took the drag.
 */
function drag(type: string, fill: (data: DataTransfer) => void): DragEvent {
  const dataTransfer = new DataTransfer();
  fill(dataTransfer);
  const event = new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true });
  page.getByRole("heading", { name: "Library" }).element().dispatchEvent(event);
  return event;
}

const DROP_HINT = page.getByText("Drop files to add them to Library");

test("files are added by dropping and by choosing them, unless an upload runs", async () => {
  const { addedFiles, change } = await openLibrary();
  const plan = new File(["a"], "plan.md");
  const withPlan = (data: DataTransfer) => void data.items.add(plan);
  drag("dragenter", withPlan);
  await expect.element(DROP_HINT).toBeVisible();
  drag("drop", withPlan);
  await expect.element(DROP_HINT).not.toBeInTheDocument();

  const input = document.querySelector<HTMLInputElement>("input[type=file]");
  if (!input) throw new Error("There is no way to choose files");
  // The same file is chosen twice in a row and has to be added both times.
  await userEvent.upload(input, plan);
  await userEvent.upload(input, plan);
  // One call comes from the drop and two from the input.
  expect(addedFiles()).toEqual([["plan.md"], ["plan.md"], ["plan.md"]]);

  // Text is dragged past the library, into whatever takes text.
  expect(drag("dragenter", (data) => data.setData("text/plain", "a")).defaultPrevented).toBe(false);
  await change({ isAddingFiles: true });
  await expect.element(page.getByRole("button", { name: "Uploading files" }).first()).toBeDisabled();
  drag("dragenter", withPlan);
  drag("drop", withPlan);
  await expect.element(DROP_HINT).not.toBeInTheDocument();
  // Still the three from before: the drop during the upload added nothing.
  expect(addedFiles()).toHaveLength(3);
});

test("who may not add files is told that there are none", async () => {
  await openLibrary({ onAddFiles: undefined });
  await expect.element(page.getByText("No source files")).toBeVisible();
  await expect.element(page.getByText("Artifacts")).not.toBeInTheDocument();
  // The input is missing altogether, not just disabled.
  expect(document.querySelector("input[type=file]")).toBeNull();
});

test("an item opens in the panel, also by its picture, one from outside at its own address", async () => {
  const { onSelect } = await openLibrary({
    items: [item("notes.md"), item("Handbook", { externalUrl: "https://example.com/handbook" })],
  });
  await page.getByRole("button", { name: "notes.md" }).click();
  // The picture isn't part of the button, whose area covers it.
  await page
    .getByRole("listitem")
    .first()
    .click({ position: { x: 40, y: 20 } });
  // One call comes from the button and one from the click on the picture, both with the same id.
  expect(onSelect.mock.calls).toEqual([["file:notes.md"], ["file:notes.md"]]);
  const link = page.getByRole("link", { name: "Handbook" });
  await expect.element(link).toHaveAttribute("href", "https://example.com/handbook");
  await expect.element(link).toHaveAttribute("rel", "noopener noreferrer");
});

test("in little space a section shows its first items, leads to all and stays closed once it was", async () => {
  const names = ["1", "2", "3", "4", "5"];
  await openLibrary({ compact: true, items: names.map((name) => item(`${name}.md`)) });
  const rows = () => page.getByRole("listitem").all().length;
  // In compact form three of the five items are listed, while the button that leads to the rest
  // names the full count.
  expect(rows()).toBe(3);
  await page.getByRole("button", { name: "View 5 items" }).click();
  expect(rows()).toBe(5);
  await page.getByRole("button", { name: "Back to Library" }).click();

  await page.getByRole("button", { name: "Sources", exact: true }).click();
  // Once collapsed, the section carries its count in the button's name.
  await expect.element(page.getByRole("button", { name: "Sources · 5" })).toBeVisible();
  // Collapsed sections are kept as a JSON list of their labels. The value is polled, so it may be
  // written a little after the click.
  const stored = () => localStorage.getItem("canvas-library-collapsed-sections");
  await expect.poll(stored).toBe('["Sources"]');
});

test("of hundreds of items those have menus that somebody could see, and the others are there by name", async () => {
  const attachment = (index: number) =>
    item(`notes ${index}.md`, { download: { fileId: "f", filename: "n.md" } });
  const menu = {
    canvas: { id: "memo_1", type: "detailed" } as const,
    onClosePanelTab: vi.fn(),
    onReplacePanelTab: vi.fn(),
  };
  await openLibrary({ items: Array.from({ length: 300 }, (_, index) => attachment(index)), menu });
  const menus = page.getByRole("button", { name: /^More actions/ });
  await expect.element(menus.first()).toBeInTheDocument();
  // Of 300 items fewer than 60 may have a menu, so mounting one for every row would fail here.
  expect(menus.elements().length).toBeLessThan(60);

  // Found by its name though it is the last of the 300. The anchor keeps out the menu's button,
  // whose name begins with "More actions".
  const last = page.getByRole("button", { name: /^notes 299/ });
  (last.element() as HTMLElement).focus();
  await expect
    .element(page.getByRole("button", { name: "More actions for notes 299.md" }))
    .toBeInTheDocument();
  // The menu is mounted because of the focus, and that must not replace the focused button, or the
  // keyboard user would lose their place.
  await expect.element(last).toHaveFocus();
});
