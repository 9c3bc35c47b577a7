/*
 * Drives the whole preview in a browser, from a faked download to the comments that wait in the
 * composer. Small files are built in memory, opened inside the providers that the preview needs,
 * and worked with by mouse and keys. A list beside the preview exposes the waiting comments as
 * JSON, so the tests can compare them whole. The cases cover annotating, long and malformed texts,
 * damaged files and empty sheets.
 */
import { strToU8, zipSync } from "fflate";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { useComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { PreviewHeader } from "../header/preview-header";
import { PreviewHeaderProvider } from "../header/preview-header-provider";
import { SpreadsheetPreview } from "./spreadsheet-preview";

/** Sheets of a file by their names, their rows by numbers. */
type Sheets = Readonly<Record<string, Readonly<Record<number, readonly string[]>>>>;

/**
 * Packs the least markup these tests need into a zip. The keys of the rows are row numbers from 1,
 * and they come in ascending order because integer keys of an object do.
 */
function sampleOds(sheets: Sheets): Uint8Array {
  const tables = Object.entries(sheets).map(([name, rows]) => {
    let next = 1;
    const written = Object.entries(rows).map(([number, values]) => {
      // Numbers left out become one repeated empty row: for rows 2 and 7 the gaps are 1 and then
      // 4, as `next` is 3 after row 2.
      const gap = Number(number) - next;
      next = Number(number) + 1;
      const cells = values.map((value) => `<table-cell><p>${value}</p></table-cell>`);
      const empty = gap > 0 ? `<table-row number-rows-repeated="${gap}"><table-cell/></table-row>` : "";
      return `${empty}<table-row>${cells.join("")}</table-row>`;
    });
    return `<table name="${name}">${written.join("")}</table>`;
  });
  return zipSync({
    "content.xml": strToU8(`<content><spreadsheet>${tables.join("")}</spreadsheet></content>`),
  });
}

/**
 * Has to stand within the same provider as the preview, or it would read other attachments than
 * the ones the preview adds.
 */
function Comments() {
  const { fileAnnotationAttachments } = useComposerAttachments();
  return (
    <ol aria-label="Waiting comments">
      {fileAnnotationAttachments.map(({ localId, body, target }) => (
        <li key={localId}>{JSON.stringify([body, target])}</li>
      ))}
    </ol>
  );
}

/**
 * Reads the list afresh at each call, so it can be polled until the comments have arrived.
 */
const waitingComments = () =>
  page
    .getByRole("list", { name: "Waiting comments" })
    .getByRole("listitem")
    .elements()
    .map((item) => JSON.parse(item.textContent ?? ""));

interface OpenOptions {
  readonly name?: string;
  readonly hasHeader?: boolean;
}

function openSpreadsheet(
  content: Uint8Array | string,
  { name = "Plan.ods", hasHeader = true }: OpenOptions = {},
) {
  // Opening takes two requests: the first answers with an address, and the second serves the
  // content at that address.
  fakeService({
    "GET /files/file_1/view": { data: { url: "http://files.example/file_1" } },
    "GET /file_1": () => new Response(content as BodyInit),
  });
  // The content type is left empty, so the ending of the name alone decides how the file is read.
  return openView(
    <ComposerAttachmentsProvider canvasId="canvas_1" fileAnnotationsEnabled>
      <div style={{ width: 800, height: 500 }}>
        <PreviewHeaderProvider>
          {hasHeader && <PreviewHeader />}
          <SpreadsheetPreview fileId="file_1" fileName={name} fileContentType="" />
        </PreviewHeaderProvider>
      </div>
      <Comments />
    </ComposerAttachmentsProvider>,
  );
}

beforeEach(() => page.viewport(900, 700));

const cell = (text: string) => page.getByRole("cell", { name: text, exact: true });

/** With the mouse: from one cell to another. */
async function drag(from: string, to: string) {
  await userEvent.dragAndDrop(cell(from), cell(to));
}

test("comments on cells go to the composer, each with its sheet's place in the file", async () => {
  const rows = { 2: ["a2", "b2", "c2", "d2"], 7: ["a7", "b7", "c7", "d7"] };
  await openSpreadsheet(sampleOds({ Boats: rows, Crew: { 1: ["Ingrid"] } }));
  // Row 7 is the last one, so the size is 7 rows although just two of them have content.
  await expect.element(page.getByText("7 rows x 4 columns")).toBeVisible();
  await page.getByRole("button", { name: "Annotate" }).click();

  // Dragged from the lower right corner to the upper left one; the label and the stored range must
  // still run from B2 to D7.
  await drag("d7", "b2");
  // The spaces around the text are expected to be gone from the waiting comment.
  await userEvent.fill(page.getByPlaceholder("comment on B2:D7"), " Too few ");
  await userEvent.keyboard("{Enter}");
  await cell("a7").click();
  await userEvent.fill(page.getByPlaceholder("comment on A7"), "Who?");
  await page.getByRole("button", { name: "Add comment" }).click();
  // The sheet's index counts from 0, while row and column numbers count from 1.
  const place = { sheet_index: 0, sheet_name: "Boats" };
  const range = { start_row_number: 2, end_row_number: 7, start_column_number: 2, end_column_number: 4 };
  await expect.poll(waitingComments).toEqual([
    ["Too few", { type: "spreadsheet_range", ...place, ...range, range_label: "B2:D7" }],
    ["Who?", { type: "spreadsheet_cell", ...place, row_number: 7, column_number: 1, cell_label: "A7" }],
  ]);

  // A comment that was begun is dropped with its sheet.
  await cell("a2").click();
  await userEvent.fill(page.getByPlaceholder("comment on A2"), "Begun");
  // Changing the sheet with the text field still open must drop the draft, and the markers of the
  // first sheet must not show on this one.
  await page.getByRole("tab", { name: "Crew" }).click();
  await expect.element(cell("Ingrid")).toBeVisible();
  await expect.element(page.getByRole("textbox")).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Annotation 1" })).not.toBeInTheDocument();

  await page.getByRole("tab", { name: "Boats" }).click();
  // Opening a waiting comment by its marker edits it in place: the list keeps two entries, in the
  // same order.
  await page.getByRole("button", { name: "Annotation 2" }).click();
  await expect.element(page.getByPlaceholder("comment on A7")).toHaveValue("Who?");
  await userEvent.fill(page.getByPlaceholder("comment on A7"), "Ben?");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => waitingComments().map(([body]) => body)).toEqual(["Too few", "Ben?"]);
});

test("cells are chosen and commented on by keys too", async () => {
  await openSpreadsheet(sampleOds({ Boats: { 1: ["Alma", "Kaja"], 5: ["Freja", "Nora"] } }));
  await page.getByRole("button", { name: "Annotate" }).click();
  // Keys are handled while the tab panel has the focus, so it is focused directly instead of
  // clicking a cell.
  page.getByRole("tabpanel").element().focus();
  // The first arrow is expected to choose A1, the second B1. The shifted one extends the range to
  // row 5, the next row with content, and the status tells the text of the cell reached.
  await userEvent.keyboard("{ArrowDown}{ArrowRight}{Shift>}{ArrowDown}{/Shift}");
  await expect.element(page.getByRole("status")).toHaveTextContent("B1:B5 Nora");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByPlaceholder("comment on B1:B5")).toHaveFocus();
  // Escape must give the focus back to the panel, so that the keys go on working, and leave no
  // comment behind.
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("tabpanel")).toHaveFocus();
  expect(waitingComments()).toEqual([]);
});

test("a long text shows its beginning at once, the rest as far as it goes, and says that there is more", async () => {
  const lines = Array.from({ length: 5_000 }, (_, index) => `line ${index + 1},b`);
  await openSpreadsheet(lines.join("\n"), { name: "Readings.csv" });
  await expect.element(page.getByText("1,001+ rows x 2+ columns")).toBeVisible();
  await expect.element(cell("line 1000")).toBeInTheDocument();
  await expect.element(cell("line 1001")).not.toBeInTheDocument();
  await expect.element(page.getByText("Showing first 1,000 non-empty rows; more rows omitted")).toBeVisible();
  // A single sheet gets no tabs in the header; without a header they are drawn even for one, as
  // the next test expects.
  await expect.element(page.getByRole("tablist")).not.toBeInTheDocument();
});

test("a text that ends within quotes is shown with a warning", async () => {
  // The byte 0xfc is "ü" in Latin-1 but not valid by itself in UTF-8, so this also checks that
  // such a text is still decoded. The quote before "Gr" is never closed.
  await openSpreadsheet(new Uint8Array([...strToU8('a,"Gr'), 0xfc, ...strToU8("n")]), {
    name: "Notes.csv",
    hasHeader: false,
  });
  await expect.element(page.getByText("This file appears malformed")).toBeVisible();
  await expect.element(cell("Grün")).toBeVisible();
  await expect.element(page.getByRole("tablist", { name: "Workbook sheets" })).toBeVisible();
});

test("a damaged file ends in the error state", async () => {
  // A zip keeps its directory at the end, so the first 60 bytes can't be opened as an archive.
  await openSpreadsheet(sampleOds({ Boats: {} }).slice(0, 60));
  await expect.element(page.getByText("Failed to load preview")).toBeVisible();
});

test("a sheet without content says so and can't be commented on", async () => {
  // The table is there but has no rows, unlike the damaged file above: reading succeeds and the
  // sheet itself is empty.
  await openSpreadsheet(sampleOds({ Boats: {} }));
  await expect.element(page.getByText("Empty sheet")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Annotate" })).not.toBeInTheDocument();
});
