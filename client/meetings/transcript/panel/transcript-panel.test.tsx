/*
 * Runs the transcript panel in a browser page, with a fake service behind it and a fake desktop
 * host beside it. A test first lays down the service's answers, keyed by method and path, then
 * opens the panel inside its provider, acts on it as a user would and waits for what shows. Live
 * words and the start and end of a recording come in through the host, which the tests share, so a
 * recording that one of them starts has to be stopped again.
 */
import "@/client/testing/desktop-host";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, TranscriptItem } from "@/api/types";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import { CanvasTranscriptProvider } from "@/client/meetings/transcript/canvas-transcript-provider";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { CanvasTranscriptPanel } from "./canvas-transcript-panel";

desktopHost.answer("get-access-token", () => "token");

const canvas = { id: "memo_1", type: "detailed", current_permission_level: "editor" } as Canvas;
/**
 * Changes go by recording, while the list is read by canvas: one canvas can hold lines of several
 * recordings.
 */
const ITEMS = "/recordings/recording_1/transcript_items";
const LIST = "GET /canvas/memo_1/recording/transcript_items";
/**
 * Counts from 09:00:00 UTC, so at(1000) is 09:16:40.
 */
const at = (second: number) => new Date(Date.UTC(2027, 0, 1, 9) + second * 1000).toISOString();

/**
 * The id follows from the second unless one is given: said("Helo", 1) is item_1, which the paths
 * and expected ids below rely on.
 */
const said = (text: string, second: number, id = `item_${second}`): TranscriptItem => ({
  id,
  recording_id: "recording_1",
  source: "system",
  speaker: 0,
  text,
  start_time: at(second),
  end_time: at(second + 1),
});
const answer = (...data: TranscriptItem[]) => ({
  data,
  page_info: { has_next_page: false, end_cursor: null },
});

/**
 * Call it after fakeService, so that the answers are there when the panel loads. The fixed height
 * is what lets a long transcript run out of view.
 */
function openPanel(props: Partial<Parameters<typeof CanvasTranscriptPanel>[0]> = {}) {
  return openView(
    <CanvasTranscriptProvider canvasId="memo_1" active>
      <div style={{ height: 500, width: 700 }}>
        <CanvasTranscriptPanel canvas={canvas} {...props} />
      </div>
    </CanvasTranscriptProvider>,
    { user: {} },
  );
}

const row = (text: string) => page.getByRole("listitem").filter({ hasText: text });
const button = (name: string) => page.getByRole("button", { name, exact: true });

test("a line is put right with the keyboard, and a refused change keeps what was written", async () => {
  const service = fakeService({
    [LIST]: answer(said("Helo", 1), said("Bye", 5)),
    [`PATCH ${ITEMS}/item_1`]: () => refuse(403, "Not yours"),
  });
  await openPanel();
  await row("Helo").hover();
  await button("Edit transcript segment").click();
  const field = page.getByRole("textbox", { name: "Transcript segment" });
  await expect.element(field).toHaveFocus();
  await userEvent.fill(field, "Hello");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Not yours")).toBeVisible();
  await expect.element(field).toHaveValue("Hello");

  // The same request now succeeds, so a second Enter is enough to save what was kept in the field.
  service.answers[`PATCH ${ITEMS}/item_1`] = { data: { ...said("Hello", 1), updated_at: at(9) } };
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  // The field is gone after saving; focus must land on its row, or a keyboard user would lose
  // their place.
  await expect.element(row("Hello")).toHaveFocus();
});

test("lines that are selected as a range are deleted together, those of a failed recording stay", async () => {
  // Deletion is asked for once per recording, so this line's request can fail while that of the
  // other three succeeds.
  const other = { ...said("Other", 9), recording_id: "recording_2" };
  const service = fakeService({
    [LIST]: answer(said("One", 1), said("Two", 3), said("Three", 5), other),
    [`POST ${ITEMS}/delete`]: { data: { deleted: 2, skipped_missing: 1 } },
    "POST /recordings/recording_2/transcript_items/delete": () => refuse(500),
  });
  await openPanel();
  await button("Select").click();
  await row("One").click();
  // The range takes in both ends and what lies between: One, Two, Three and Other, hence 4 in the
  // question.
  await row("Other").click({ modifiers: ["Shift"] });
  await button("Delete").click();
  await expect.element(page.getByText("Delete 4 transcript segments?")).toBeVisible();
  // Looked up inside the dialog, because the panel has a Delete button of its own.
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  // Of three lines sent for recording_1, two were deleted and one was already missing. The missing
  // one counts as gone, so only Other is reported.
  await expect.element(page.getByText("1 of 4 transcript segments could not be deleted")).toBeVisible();
  await expect.poll(() => page.getByRole("listitem").elements().length).toBe(1);
  await expect.element(row("Other")).toBeVisible();
  const sent = service.requests.find(({ url }) => url.endsWith("recording_1/transcript_items/delete"));
  expect(await sent?.json()).toEqual({ transcript_item_ids: ["item_1", "item_3", "item_5"] });
});

test("words show while they are spoken, and can be changed only once they are stored", async () => {
  fakeService({ [LIST]: answer(said("Before", 1)) });
  await openPanel();
  await expect.element(row("Before")).toBeVisible();
  const ongoingRecording = {
    recordingId: "recording_1",
    canvasId: "memo_1",
    startTime: at(0),
  } as RecordingData;
  // Interim and final words share the id item_9 here; only the flag and the text differ.
  const tell = (text: string, isInterim: boolean, canvasId = "memo_1") =>
    desktopHost.tell("transcription-interim-data", {
      source: "system",
      channel: 0,
      sessionEpoch: 1,
      transcripts: [{ ...said(text, 9), isInterim } as never],
      ongoingRecording: { ...ongoingRecording, canvasId },
    });
  // Sent before the words that are waited for, so that its absence is checked when it has had its
  // chance to show.
  tell("Elsewhere", true, "memo_2");
  tell("Now I sp", true);
  await expect.element(row("Now I sp")).toBeVisible();
  await expect.element(row("Elsewhere")).not.toBeInTheDocument();
  tell("Now I speak.", false);
  await row("Now I speak.").hover();
  await expect.element(row("Now I speak.").getByRole("time")).toBeVisible();
  // The time shows that the hover has worked, so the missing button is due to the line: final, but
  // not yet stored.
  await expect.element(button("Edit transcript segment")).not.toBeInTheDocument();

  // The same words at the same second, now under the service's id: this makes the line editable.
  desktopHost.tell("transcription-data", {
    transcripts: [said("Now I speak.", 9, "item_stored")],
    ongoingRecording,
  });
  // Only such a line takes the focus.
  await expect.element(row("Now I speak.")).toHaveAttribute("tabindex", "0");
  // The pointer already rests on the line, so it has to leave and come back to hover anew.
  await row("Before").hover();
  await row("Now I speak.").hover();
  await expect.element(button("Edit transcript segment")).toBeVisible();
  // A page that stops a recording itself hears only of its end.
  tell("and th", true);
  await expect.element(row("and th")).toBeVisible();
  // Words that were never finished go when the recording ends.
  desktopHost.tell("ongoing-recording-stopped");
  await expect.element(row("and th")).not.toBeInTheDocument();
});

test("who reads nothing further down is taken to the end when a recording begins", async () => {
  fakeService({
    [LIST]: answer(...Array.from({ length: 60 }, (_, place) => said(`Line ${place}`, place * 2))),
  });
  await openPanel();
  await expect.element(row("Line 59")).toBeInTheDocument();
  // Makes sure that the list doesn't start at its end, or the last check would prove nothing.
  await expect.element(row("Line 59")).not.toBeInViewport();
  desktopHost.tell("ongoing-recording-created", { recordingId: "recording_2", canvasId: "memo_1" } as never);
  // Registered rather than called at the end, so that the recording is stopped even when the check
  // below fails.
  onTestFinished(() => desktopHost.tell("ongoing-recording-stopped"));
  await expect.element(row("Line 59")).toBeInViewport();
});

test("a line that somebody else deletes goes while people speak", async () => {
  const listeners: ((text: string) => void)[] = [];
  // Keeps the panel's listeners instead of connecting them, so that the test can speak as another
  // window.
  vi.spyOn(KorvelCollaborationProvider.prototype, "onBroadcastMessage").mockImplementation((hear) => {
    listeners.push(hear);
    return () => {};
  });
  let stored = [said("Stays", 1), said("Goes", 3)];
  fakeService({
    // A request for what came after the cursor gets nothing, and so can't reveal a deletion; only
    // reading the list afresh does. The variable is read at each request, so assigning it anew
    // changes the answer.
    [LIST]: ({ url }: Request) =>
      Response.json({
        data: url.includes("after=") ? [] : stored,
        page_info: { has_next_page: false, end_cursor: at(3) },
      }),
  });
  await openPanel();
  await expect.element(row("Goes")).toBeVisible();
  desktopHost.tell("transcription-interim-data", {
    source: "system",
    channel: 0,
    sessionEpoch: 1,
    transcripts: [{ ...said("Now", 9), isInterim: true } as never],
    ongoingRecording: { recordingId: "recording_1", canvasId: "memo_1", startTime: at(0) } as RecordingData,
  });
  await expect.element(row("Now")).toBeVisible();
  // The service must have lost the line before the notice goes out, or a fresh read would bring it
  // back.
  stored = [said("Stays", 1)];
  const notice = {
    type: "korvel:canvas-change",
    canvas_id: "memo_1",
    properties_changed: ["transcript_items"],
    origin_session_id: "window_2",
  };
  for (const hear of listeners) hear(JSON.stringify(notice));
  await expect.element(row("Goes")).not.toBeInTheDocument();
  await expect.element(row("Stays")).toBeVisible();
  desktopHost.tell("ongoing-recording-stopped");
});

test("a search goes round all places where a word stands", async () => {
  // Three matches in two of three lines, in differing case. The lines begin at 09:00:01, 09:16:40
  // and 09:33:20, which inStretches puts under 09:00, 09:15 and 09:30.
  fakeService({ [LIST]: answer(said("The plan", 1), said("No", 1000), said("the PLAN, the plan", 2000)) });
  await openPanel();
  await page.getByRole("searchbox", { name: "Search transcript" }).fill("plan");
  const current = () => document.querySelector("mark[aria-current]")?.closest("li")?.textContent;
  await expect.element(page.getByRole("status").filter({ hasText: "1 of 3" })).toBeVisible();
  expect(current()).toBe("The plan");
  // One step back from the first match comes round to the last.
  await userEvent.keyboard("{Shift>}{Enter}{/Shift}");
  await expect.element(page.getByRole("status").filter({ hasText: "3 of 3" })).toBeVisible();
  // This line holds both the second and the third match, so the status above is what tells them
  // apart.
  expect(current()).toBe("the PLAN, the plan");
});

test("who may only read a canvas can't change its transcript", async () => {
  fakeService({ [LIST]: answer(said("Hello", 1)) });
  await openPanel({ canvas: { ...canvas, current_permission_level: "viewer" } });
  await row("Hello").hover();
  await expect.element(row("Hello").getByRole("time")).toBeVisible();
  // Compares the whole list of buttons, so that any further one offered to a reader fails the
  // test.
  expect(
    page
      .getByRole("button")
      .elements()
      .map((element) => element.ariaLabel),
  ).toEqual(["Copy transcript"]);
});
