/*
 * Runs the text and markdown previews in a real browser page, with the file's address and contents
 * answered by a fake service. openText mounts one preview beside a composer and hands back the
 * composer's AttachmentStore. The tests then press, drag and type as a user would, and check both
 * what the page shows and which comments the store holds. The annotation tests first switch on
 * Annotate and then work on the lines of one shared poem.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { FileRecord } from "@/api/types";
import { AttachmentStore } from "@/client/chat/composer/attachment-store";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { PreviewHeader } from "../header/preview-header";
import { PreviewHeaderProvider } from "../header/preview-header-provider";
import { MarkdownPreview } from "./markdown-preview";
import { TextFilePreview } from "./text-file-preview";

/** A text in its preview, beside a composer whose attachments are answered. */
async function openText(filename: string, text: string): Promise<AttachmentStore> {
  // The text is reached in two steps: the first answer holds an address, and the second answers a
  // request for that address's path with the text.
  fakeService({
    "GET /files/file_1/view": { data: { url: "http://files.example/file_1" } },
    "GET /file_1": () => new Response(text),
  });
  // The content type is text/plain for a poem, JSON, code and markdown alike, so a test that
  // expects special treatment relies on the filename or on the text itself.
  const file: FileRecord = { id: "file_1", filename, content_type: "text/plain" };
  const store = new AttachmentStore();
  // The frame has a fixed height, so a long text has to scroll within it; the test on omitted
  // lines counts on that when it limits the number of rows.
  await openView(
    <ComposerAttachmentsProvider canvasId="canvas_1" store={store} fileAnnotationsEnabled>
      <div style={{ width: 600, height: 500 }}>
        <PreviewHeaderProvider>
          <PreviewHeader />
          {filename.endsWith(".md") ? <MarkdownPreview file={file} /> : <TextFilePreview file={file} />}
        </PreviewHeaderProvider>
      </div>
    </ComposerAttachmentsProvider>,
    { user: {} },
  );
  // Each call makes its own store, so no comment is carried from one test to the next.
  return store;
}

/**
 * Each verse carries its own line number, from 1 to 20, so a wrong line shows at once in a failing
 * test.
 */
const POEM = Array.from({ length: 20 }, (_, index) => `Verse ${index + 1}`).join("\n");

/**
 * Without an exact match, "Verse 1" would also find "Verse 10" to "Verse 19".
 */
const row = (line: number) => page.getByText(`Verse ${line}`, { exact: true });
const box = page.getByRole("textbox", { name: "describe a change or ask a question" });
const annotate = page.getByRole("button", { name: "Annotate", exact: true });

test("lines are marked from below too, and the comment on them is added, rewritten and deleted", async () => {
  const store = await openText("poem.txt", POEM);
  await annotate.click();
  // The drag goes upwards, from 12 to 7, and the label still has to name the smaller number first,
  // as rangeBetween(12, 7) does.
  await userEvent.dragAndDrop(row(12), row(7));
  await expect.element(page.getByText("Lines 7-12")).toBeVisible();
  // The box belongs under the last line of the range, between the tops of rows 12 and 13, even
  // though the drag ended on row 7.
  const boxTop = box.element().getBoundingClientRect().top;
  expect(boxTop).toBeGreaterThan(row(12).element().getBoundingClientRect().top);
  expect(boxTop).toBeLessThan(row(13).element().getBoundingClientRect().top);

  // Enter on nothing but spaces adds no comment and leaves the box open.
  await userEvent.fill(box, "   ");
  await userEvent.keyboard("{Enter}");
  await expect.element(box).toBeVisible();
  await userEvent.fill(box, " Too long ");
  await userEvent.keyboard("{Enter}");
  await expect.element(box).not.toBeInTheDocument();
  // The range includes both ends, so six verses are expected, joined by line breaks as
  // textRangeTarget joins them.
  const selected_text = [7, 8, 9, 10, 11, 12].map((line) => `Verse ${line}`).join("\n");
  expect(store.get()).toMatchObject([
    { body: "Too long", target: { type: "text_range", start_line: 7, end_line: 12, selected_text } },
  ]);

  await page.getByTitle("Edit comment").click();
  await expect.element(box).toHaveValue("Too long");
  // While a comment is being rewritten, the box takes the place of its card.
  await expect.element(page.getByTitle("Edit comment")).not.toBeInTheDocument();
  await userEvent.fill(box, "Much too long");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByTitle("Edit comment")).toHaveTextContent("Much too long");
  await page.getByTitle("Delete comment").click();
  expect(store.get()).toEqual([]);
});

test("a comment that is rewritten while its message is sent waits for the next message", async () => {
  const store = await openText("poem.txt", POEM);
  await annotate.click();
  await row(3).click();
  await userEvent.fill(box, "Too long");
  await userEvent.keyboard("{Enter}");
  await page.getByTitle("Edit comment").click();
  store.clear();
  await userEvent.fill(box, "Much too long");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => store.get()).toMatchObject([{ body: "Much too long", target: { start_line: 3 } }]);
});

test("a press beside the comment box closes it, and on another line marks that one", async () => {
  await openText("poem.txt", POEM);
  await annotate.click();
  await row(3).click();
  await expect.element(page.getByText("Line 3", { exact: true })).toBeVisible();
  await row(5).click();
  await expect.element(page.getByText("Line 5", { exact: true })).toBeVisible();
  await expect.element(page.getByText("Line 3", { exact: true })).not.toBeInTheDocument();
  // The button goes by this name while annotating is on; pressing it ends annotating and takes the
  // open box along.
  await page.getByRole("button", { name: "Annotating" }).click();
  await expect.element(box).not.toBeInTheDocument();
});

test("data on one line is set on several to be read, and commented as it is stored", async () => {
  await openText("answer.json", '{"name":"Ana","teams":[1,2]}\n');
  await expect.element(page.getByText('"name": "Ana",')).toBeVisible();
  // Annotating swaps the laid-out JSON for the stored line, so that line numbers and selected text
  // fit the file.
  await annotate.click();
  await expect.element(page.getByText('{"name":"Ana","teams":[1,2]}')).toBeVisible();
});

test("of a very long text the first lines are shown, and how many are missing", async () => {
  // The text has 21,234 lines, as the break at its end begins no further one. With 1,234 reported
  // as omitted, 20,000 are left to show.
  await openText("long.log", "word\n".repeat(21_234));
  await expect.element(page.getByText("1,234 lines omitted")).toBeInTheDocument();
  // Those out of sight are no elements of their own.
  const rows = () => document.querySelectorAll("[data-text-line-number]").length;
  // Rows appear some time after the text is read, hence the polling. Of the 20,000 lines more than
  // 50 but fewer than 1,000 may be elements.
  await expect.poll(rows).toBeGreaterThan(50);
  expect(rows()).toBeLessThan(1000);
});

test("code gets the colours of its language", async () => {
  await openText("rules.ts", "const tours = 3;\n");
  // An exact match needs an element that holds this word alone, which exists only once the line
  // has been cut into coloured pieces.
  await expect.element(page.getByText("const", { exact: true })).toHaveClass("hljs-keyword");
});

test("markdown is read as it is meant, and commented as it was written", async () => {
  const store = await openText("notes.md", "# Notes\n\nSome **words**\n");
  await expect.element(page.getByRole("heading", { name: "Notes" })).toBeVisible();
  // The rendered page has no source lines to mark, so the button is offered only with the raw
  // text.
  await expect.element(annotate).not.toBeInTheDocument();
  await page.getByRole("radio", { name: "Raw markdown" }).click();
  await annotate.click();
  await page.getByText("# Notes").click();
  await userEvent.fill(box, "Of which day?");
  await userEvent.keyboard("{Enter}");
  // The selected text keeps its "#", which the rendered heading doesn't show.
  await expect.poll(() => store.get()).toMatchObject([{ target: { selected_text: "# Notes" } }]);
});
