/*
 * Drags rows of canvases onto a folder chip in a real browser and follows the move up to its
 * requests. The canvases carry their current folder along, and what already lies in the target is
 * left out of the question and the requests. The tests read the outcome from the dialog, the
 * toasts and the list of requests.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { startCanvasRowDrag } from "./canvas-drag";
import { FolderDropChip } from "./folder-drop-chip";

/**
 * Both the target of the drops and the folder in which "Goals" lies already.
 */
const product = { id: "folder_1", name: "Product" };
const canvas = (id: string, folder: Canvas["folder"] = null): Canvas => ({
  id,
  title: id,
  type: "out",
  folder,
});

/**
 * The drag starts from the first canvas with the whole list as selection, so all of them are
 * dragged. "Text" is draggable but writes no canvases, which makes it a foreign drag.
 */
function Rows({ canvases }: { readonly canvases: readonly Canvas[] }) {
  return (
    <>
      <p draggable onDragStart={(event) => canvases[0] && startCanvasRowDrag(event, canvases[0], canvases)}>
        Rows
      </p>
      <p draggable>Text</p>
      <FolderDropChip folder={product} />
    </>
  );
}

const drop = (what = "Rows") =>
  page.getByText(what, { exact: true }).dropTo(page.getByRole("link", { name: "Product" }));
const move = () => page.getByRole("button", { name: "Move", exact: true }).click();

test("of dropped canvases only those move that aren't in the folder yet, and each failure is told", async () => {
  const { asked } = fakeService({
    "PATCH /canvas/Plan": { data: canvas("Plan", product) },
    "PATCH /canvas/Notes": () => refuse(403, "Not yours"),
  });
  await openView(<Rows canvases={[canvas("Plan"), canvas("Notes"), canvas("Goals", product)]} />);
  await drop();
  // Three canvases were dropped, but "Goals" is in the folder already, so the question counts two.
  await expect.element(page.getByRole("alertdialog", { name: "Move 2 canvases to Product?" })).toBeVisible();
  await move();
  // One of the two was refused, so the toast counts one, and the refusal is shown by its own
  // message.
  await expect.element(page.getByText("Moved 1 canvases to Product")).toBeVisible();
  await expect.element(page.getByText("Not yours")).toBeVisible();
  // An exact comparison: a request for "Goals" would fail it.
  expect(asked()).toEqual(["PATCH /canvas/Plan", "PATCH /canvas/Notes"]);
});

test("a canvas that lies there already, and other drags, ask nothing", async () => {
  const { asked } = fakeService({ "PATCH /canvas/Plan": { data: canvas("Plan", product) } });
  const { rerender } = await openView(<Rows canvases={[canvas("Goals", product)]} />);
  await drop();
  await drop("Text");
  // Neither drop may ask: the first holds a canvas that is there already, the second no canvases.
  expect(page.getByRole("alertdialog").elements()).toEqual([]);
  // Now "Goals" leads the drag but "Plan" is the one left to move, so the question names it and
  // doesn't count. It also shows that a drop onto the same chip does work.
  await rerender(<Rows canvases={[canvas("Goals", product), canvas("Plan")]} />);
  await drop();
  await expect.element(page.getByRole("alertdialog", { name: 'Move "Plan" to Product?' })).toBeVisible();
  await move();
  await expect.element(page.getByText('Moved "Plan" to Product')).toBeVisible();
  expect(asked()).toEqual(["PATCH /canvas/Plan"]);
});
