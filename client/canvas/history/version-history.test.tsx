/*
 * Runs the history dialog and its button in a real browser page against a faked service. Each test
 * registers answers by method and path, opens a view, and then works with roles and names as a
 * user would. Versions are made by entry, wrapped into a page of results by answer, and spread
 * over several pages by pages where the cursor matters. Some tests replace an answer midway, so
 * that the same action first fails and then succeeds.
 */
import { prosemirrorToYXmlFragment } from "@tiptap/y-tiptap";
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Doc, encodeStateAsUpdate } from "yjs";
import type { Canvas, CanvasHistoryEntry } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { ana, openView } from "@/client/testing/open-view";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { VersionHistoryButton } from "./version-history-button";
import { VersionHistoryDialog } from "./version-history-dialog";

const HISTORY = "/canvas/memo_1/history";

/**
 * Builds the stored state of a version: the Markdown is parsed with the canvas schema, written
 * into the "default" fragment of a new Yjs document, and the update of that document is encoded as
 * base64.
 */
function stateOf(markdown: string): string {
  const shared = new Doc();
  prosemirrorToYXmlFragment(readDocument("legacy", canvasSchema, markdown), shared.getXmlFragment("default"));
  return btoa(String.fromCharCode(...encodeStateAsUpdate(shared)));
}

/**
 * Content and state come from the same text, so they agree. For example, entry(2, "One two") has
 * the id "h2" and both forms of "One two".
 */
const entry = (version: number, text = `Text ${version}`): CanvasHistoryEntry => ({
  id: `h${version}`,
  version,
  modified_at: "2026-12-01T08:00:00Z",
  author: ana,
  source: "user",
  content: text,
  content_yjs_data: stateOf(text),
});

/**
 * A cursor means that another page follows; without one the page is the last.
 */
const answer = (data: readonly CanvasHistoryEntry[], next: string | null = null) => ({
  data,
  page_info: { has_next_page: next !== null, end_cursor: next },
});

/** Answers by the cursor: "" is the first page. */
const pages = (byCursor: Record<string, unknown>) => (request: Request) => {
  // A cursor that has no page here is refused with 500, which lets a test make a later page fail.
  const found = byCursor[new URL(request.url).searchParams.get("after") ?? ""];
  return found ? Response.json(found) : refuse(500);
};

const canvas: Canvas = { id: "memo_1", title: "Plan", type: "detailed", current_permission_level: "editor" };

function History({ historyId, level }: { readonly historyId?: string; readonly level?: "viewer" }) {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <VersionHistoryDialog
      canvas={level ? { ...canvas, current_permission_level: level } : canvas}
      open={isOpen}
      onOpenChange={setIsOpen}
      initialHistoryId={historyId}
    />
  );
}

beforeEach(() => page.viewport(1200, 800));

/**
 * The bullet ends the number, so that row(1) would not match "v12 •" as well.
 */
const row = (version: number) => page.getByRole("button", { name: new RegExp(`v${version} •`) });
const dialog = page.getByRole("dialog", { name: "Version History" });
const preview = page.getByRole("region", { name: "Preview" });
const restore = page.getByRole("button", { name: "Restore this version" });

test("a version shows what changed in it, and is restored into the open text", async () => {
  fakeService({ [`GET ${HISTORY}`]: answer([entry(3), entry(2, "One two"), entry(1, "One")]) });
  const editor = openEditor({ content: "Text 3" });
  // Restoring needs an open editor for the canvas, and this registers one under its id.
  currentContentEditors.set("memo_1", editor);
  await openView(<History />, { user: ana });
  await expect.element(row(3)).toHaveAttribute("aria-current", "true");
  // Without a requested version the newest is selected, and that one can't be restored over
  // itself.
  await expect.element(restore).toBeDisabled();
  await row(2).click();
  // Version 2 is compared with version 1: from "One" to "One two", the word "two" was inserted.
  await expect.element(preview.getByRole("insertion")).toHaveTextContent("two");
  await restore.click();
  expect(editor.getText()).toBe("One two");
  await expect.element(dialog).not.toBeInTheDocument();
  // The registry is shared by the tests here, and the next one relies on finding no editor for
  // memo_1.
  currentContentEditors.set("memo_1", null);
});

test("without a text to restore into, the dialog stays and says so", async () => {
  fakeService({ [`GET ${HISTORY}`]: answer([entry(2), entry(1)]) });
  await openView(<History historyId="h1" />, { user: ana });
  await restore.click();
  await expect.element(page.getByText("Failed to restore version")).toBeVisible();
  await expect.element(dialog).toBeVisible();
});

test("a deleted version leaves the list once it is gone, and none takes its place in the preview", async () => {
  const service = fakeService({
    [`GET ${HISTORY}`]: answer([entry(3), entry(2), entry(1)]),
    // The first attempt is refused, so the row has to stay; the answer is replaced before the
    // second.
    [`DELETE ${HISTORY}/h2`]: () => refuse(500),
  });
  await openView(<History historyId="h2" />, { user: ana });
  const deleteIt = async () => {
    await row(2).click();
    await page.getByRole("button", { name: "Actions for version 2" }).click();
    await page.getByRole("menuitem", { name: "Delete version" }).click();
    await page.getByRole("button", { name: "Delete", exact: true }).click();
  };
  await deleteIt();
  await expect.element(page.getByText("Failed to delete version")).toBeVisible();
  await expect.element(row(2)).toBeVisible();
  service.answers[`DELETE ${HISTORY}/h2`] = { data: null };
  await deleteIt();
  await expect.element(page.getByText("Version deleted")).toBeVisible();
  await expect.element(row(2)).not.toBeInTheDocument();
  await expect.element(preview).toHaveTextContent("Select a version to preview");
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
});

test("a version on a later page is found, and compared with the one before it", async () => {
  // With one version on each page, h3 is on the second and its predecessor on the third. Both must
  // be loaded before "Text 3" can be compared with "Text" and show "3" as inserted.
  fakeService({
    [`GET ${HISTORY}`]: pages({
      "": answer([entry(4)], "h4"),
      h4: answer([entry(3)], "h3"),
      h3: answer([entry(2, "Text")], "h2"),
    }),
  });
  await openView(<History historyId="h3" />, { user: ana });
  await expect.element(row(3)).toHaveAttribute("aria-current", "true");
  await expect.element(preview.getByRole("insertion")).toHaveTextContent("3");
});

test("a page that can't be loaded is tried again some seconds later", async () => {
  // Just these two timers are faked, so the wait before a retry can be skipped while other clocks
  // run on.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const service = fakeService({ [`GET ${HISTORY}`]: pages({ "": answer([entry(2)], "h2") }) });
  await openView(<History />, { user: ana });
  // Counts the requests for the page after h2, leaving out those for two entries. The ampersand
  // keeps a size such as 20 from being left out, too.
  const asked = () =>
    service.requests.filter(({ url }) => url.includes("after=h2") && !url.includes("size=2&")).length;
  await expect.poll(asked).toBeGreaterThan(0);
  const before = asked();
  // Nothing may be asked within 4.5 seconds, and the page must be there after one more, so the
  // retry falls between the two.
  await vi.advanceTimersByTimeAsync(4500);
  expect(asked()).toBe(before);
  // Only the page after h2 is answered from here on, so the retry has to go on from that cursor.
  service.answers[`GET ${HISTORY}`] = pages({ h2: answer([entry(1)]) });
  await vi.advanceTimersByTimeAsync(1000);
  await expect.element(row(1)).toBeVisible();
});

test("a version that can't be read says so, and the others are shown", async () => {
  // Id, number and time stay intact, so the row is listed as usual and just the text is unusable.
  const broken = { ...entry(2), content: null, content_yjs_data: "AAEC" };
  fakeService({ [`GET ${HISTORY}`]: answer([entry(3), broken, entry(1)]) });
  await openView(<History historyId="h2" />, { user: ana });
  await expect.element(preview).toHaveTextContent("This version can't be read");
  await row(1).click();
  await expect.element(preview).toHaveTextContent("Text 1");
});

test("who may only read a canvas restores and deletes nothing", async () => {
  fakeService({ [`GET ${HISTORY}`]: answer([entry(2), entry(1)]) });
  await openView(<History historyId="h1" level="viewer" />, { user: ana });
  // The text is awaited first, so that the absences below are checked in a loaded dialog and not
  // in one that is still loading.
  await expect.element(preview).toHaveTextContent("Text 1");
  await expect.element(restore).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Actions for version 1" })).not.toBeInTheDocument();
});

test("a history that fails to load can be asked for again", async () => {
  const service = fakeService({ [`GET ${HISTORY}`]: () => refuse(500) });
  await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
      <History />
    </FeedbackDialogContext>,
    { user: ana },
  );
  await expect.element(page.getByText("Failed to load version history")).toBeVisible();
  // The retry gets an empty list, which must lead to the message for no versions and not back to
  // the error.
  service.answers[`GET ${HISTORY}`] = answer([]);
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("No versions yet")).toBeVisible();
});

test.each([
  [1, 0],
  [2, 1],
])("a canvas with %i versions has %i buttons to its history", async (versions, buttons) => {
  const service = fakeService({ [`GET ${HISTORY}`]: answer([entry(2), entry(1)].slice(0, versions)) });
  await openView(<VersionHistoryButton canvasId="memo_1" onClick={() => {}} />, { user: ana });
  // Awaiting the request first keeps the case without a button from passing before anything was
  // asked.
  await expect.poll(() => service.requests.length).toBe(1);
  await expect.poll(() => page.getByRole("button", { name: "History" }).elements().length).toBe(buttons);
});
