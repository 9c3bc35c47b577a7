/*
 * Drives the composer for a new canvas by keyboard, clipboard and mouse, with its real draft hook
 * and a fake service behind it. `openComposer` leaves an upload hanging at its last step until
 * `store` answers it, so a test can look at the time before and after. `onSubmit` stands for the
 * receiver of the message, and its answer decides whether the draft is cleared or kept.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { NewCanvasComposer } from "./new-canvas-composer";
import { useNewCanvasDraft } from "./use-new-canvas-draft";

/** Ends the upload that runs. */
let store: () => Promise<void>;

const input = page.getByRole("textbox", { name: "Ask Korvel" });
const onSubmit = vi.fn();

function Start() {
  // The key names the entry in `localStorage` that holds the draft, which the last test reads and
  // overwrites.
  const draft = useNewCanvasDraft("draft:test", onSubmit);
  return (
    <NewCanvasComposer
      {...draft}
      analyticsCategory="test"
      submitAnalyticsId="submit"
      inputAnalyticsId="input"
      autoFocus
    />
  );
}

async function openComposer() {
  // The mock is shared by the tests, so calls and queued answers of the one before must go.
  onSubmit.mockReset();
  const pending: ((answer: Response) => void)[] = [];
  store = async () => {
    // The upload reaches its last step some time after the paste; answering earlier would find
    // nobody waiting.
    await expect.poll(() => pending.length).toBe(1);
    for (const answer of pending) answer(Response.json({ data: { signed_url: "/costs.csv" } }));
  };
  fakeService({
    "GET /skills/builtin": { data: [{ skill_dir: "s", name: "Plain words", files: [] }] },
    "POST /files/upload/start": { data: { session_url: "data:,", file: { id: "file_1" } } },
    "POST /files/upload/complete": ({ signal }: Request) =>
      new Promise<Response>((resolve, reject) => {
        pending.push(resolve);
        // Rejects on abort as a real request does; otherwise a cancelled upload would wait
        // forever.
        signal.addEventListener("abort", () => reject(signal.reason));
      }),
  });
  await openView(<Start />, { user: {} });
  await expect.element(input).toHaveFocus();
}

function pasteFile(name: string) {
  const clipboardData = new DataTransfer();
  clipboardData.items.add(new File(["x"], name, { type: "text/csv" }));
  // The event must bubble to reach handlers above the field, and be cancelable so that they can
  // stop the browser's own paste.
  input
    .element()
    .dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
}

test("a composer that appears below an open dialog leaves it the focus", async () => {
  fakeService();
  await openView(
    <>
      <div role="dialog">
        <input aria-label="Command" ref={(field) => field?.focus()} />
      </div>
      <Start />
    </>,
    { user: {} },
  );
  await expect.element(input).toBeVisible();
  // Keys go to whatever has the focus, so the word lands in the dialog's field only if the
  // composer didn't take it.
  await userEvent.keyboard("dark");
  await expect.element(page.getByLabelText("Command")).toHaveValue("dark");
});

test("a message goes out with its skill and its file, once the file is stored", async () => {
  await openComposer();
  await userEvent.keyboard("@plain");
  await page.getByRole("option", { name: "Plain words" }).click();
  await userEvent.keyboard(" Sum up ");
  pasteFile("costs.csv");
  await expect.element(page.getByText("costs.csv")).toBeVisible();
  await userEvent.keyboard("{Enter}");
  // Enter is pressed while the file is still on its way, so nothing may go out yet.
  expect(onSubmit).not.toHaveBeenCalled();

  await store();
  // The button's name changes from "Cancel upload" once the file is stored, which tells the test
  // that sending is possible.
  await expect.element(page.getByRole("button", { name: "Discard file" })).toBeVisible();
  onSubmit.mockResolvedValueOnce(false);
  await userEvent.keyboard("{Enter}");
  // Skill, file, text is the order in which the parts are built, and the blanks around "Sum up"
  // are gone.
  expect(onSubmit.mock.lastCall?.[0].messages).toMatchObject([
    { type: "skill", skillName: "Plain words" },
    { type: "file", fileId: "file_1" },
    { type: "text", text: "Sum up" },
  ]);
  // It was refused: all is there for another try.
  await expect.element(input).toHaveTextContent("Sum up");
  await expect.element(page.getByText("costs.csv")).toBeVisible();

  // Taken this time, so text, file and skill must all leave the composer.
  onSubmit.mockResolvedValueOnce(true);
  await userEvent.keyboard("{Enter}");
  await expect.element(input).toHaveTextContent("");
  await expect.element(page.getByText("costs.csv")).not.toBeInTheDocument();
  await expect.element(page.getByText("Plain words")).not.toBeInTheDocument();
});

test("a cancelled upload goes without a word, and nothing is sent of blanks alone", async () => {
  await openComposer();
  pasteFile("costs.csv");
  await page.getByRole("button", { name: "Cancel upload" }).click();
  await expect.element(page.getByText("costs.csv")).not.toBeInTheDocument();
  await expect.element(page.getByText("Sorry, something went wrong")).not.toBeInTheDocument();
  // The click on the cancel button moved the focus, so the field needs it back before typing.
  await userEvent.click(input);
  await userEvent.keyboard("  {Enter}");
  expect(onSubmit).not.toHaveBeenCalled();
});

test("what somebody writes in another window while a message becomes a chat stays", async () => {
  await openComposer();
  let take = (_isTaken: boolean) => {};
  // Holds the answer back, which keeps the message between sent and taken while the other window
  // writes.
  onSubmit.mockReturnValueOnce(
    new Promise<boolean>((resolve) => {
      take = resolve;
    }),
  );
  await userEvent.keyboard("First{Enter}");
  // The first draft must be stored before the other window writes, or it could overwrite "Second".
  await expect.poll(() => localStorage.getItem("draft:test")).toContain("First");
  // A `storage` event reaches only other documents of the same origin, so the write has to come
  // from a frame. The value is JSON, hence the inner quotes.
  const otherWindow = document.body.appendChild(document.createElement("iframe"));
  otherWindow.contentWindow?.localStorage.setItem("draft:test", '"Second"');
  await expect.element(input).toHaveTextContent("Second");
  take(true);
  // Waits until the field can be used again; looking sooner could miss a draft cleared late.
  await expect.element(page.getByRole("textbox", { name: "Ask Korvel", disabled: false })).toBeVisible();
  await expect.element(input).toHaveTextContent("Second");
  otherWindow.remove();
  // Storage outlives the test, and a leftover draft would fill the next composer with this key.
  localStorage.removeItem("draft:test");
});
