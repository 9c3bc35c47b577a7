/*
 * Checks where typed keys go while a dialog's module is still loading, and what happens when the
 * loading fails. A small page with a text field opens the dialog on F2, and each test controls
 * when or whether its module arrives. Both tests end by reading the text field, which must hold
 * nothing that was meant for the dialog.
 */
import { type ReactNode, useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { appEvents } from "@/client/core/api/app-events";
import { useLateDialog } from "./late-dialog";
import { type LateModule, lateModule } from "./late-module";
import { Dialog, DialogContent, DialogTitle } from "./overlays/dialog";

/**
 * The dialog opens only once the module is there, though `isOpen` is set at F2. The hook is given
 * a way to close it, so a failed load also takes back the wish to open.
 */
function Page({ source }: { readonly source: LateModule<{ content: ReactNode }> }) {
  const [isOpen, setIsOpen] = useState(false);
  const module = useLateDialog(source, () => setIsOpen(false), isOpen);
  return (
    <>
      <textarea aria-label="Text" onKeyDown={({ key }) => key === "F2" && setIsOpen(true)} />
      <Dialog open={isOpen && module !== undefined} onOpenChange={setIsOpen}>
        <DialogContent showCloseButton={false}>
          <DialogTitle>Look up</DialogTitle>
          {module?.content}
        </DialogContent>
      </Dialog>
    </>
  );
}

test.each([
  { content: <input aria-label="Search" />, found: "plan" },
  { content: <button type="button">Close</button>, found: undefined },
])("what is typed before a dialog is there doesn't reach the text behind it: $found", async (each) => {
  // Replaced as soon as the source runs its loader, so the test must not call it before F2 has
  // been typed.
  let arrive = () => {};
  const source = lateModule(
    () =>
      new Promise<{ content: ReactNode }>((resolve) => {
        arrive = () => resolve(each);
      }),
  );
  await render(<Page source={source} />);
  const text = page.getByLabelText("Text");
  await text.click();
  // "pl" is typed while the module is still on its way; "an" follows after the field is there,
  // which makes "plan" and shows that the field went on taking keys.
  await userEvent.keyboard("Notes{F2}pl");
  arrive();
  if (each.found) {
    await expect.element(page.getByLabelText("Search")).toHaveValue("pl");
    await userEvent.keyboard("an");
    await expect.element(page.getByLabelText("Search")).toHaveValue(each.found);
  } else {
    // This dialog has no field to take the early "pl", so the letters are dropped and the button
    // gets the focus.
    await expect.element(page.getByRole("button", { name: "Close" })).toHaveFocus();
    // It answers to keys at once.
    await userEvent.keyboard("{Escape}");
  }
  await expect.element(text).toHaveValue("Notes");
});

test("whoever asked for a dialog that can't be loaded writes on where they are", async () => {
  let isAway = true;
  const source = lateModule<{ content: ReactNode }>(async () => {
    if (isAway) throw new Error("Offline");
    return { content: <input aria-label="Search" /> };
  });
  await render(<Page source={source} />);
  const text = page.getByLabelText("Text");
  await text.click();
  await userEvent.keyboard("Notes{F2}");
  // The failure reaches the page a moment later, and marks typed before that may be lost. So each
  // try types one more until the text takes them, which is why their number is left open.
  await expect
    .poll(async () => {
      await userEvent.keyboard("!");
      return (text.element() as HTMLTextAreaElement).value;
    })
    .toMatch(/^Notes!+$/);

  // Nor does it open over their text once the service is back.
  isAway = false;
  // The source loads again on this event without being asked by the page. By then the dialog has
  // been closed, so the module arrives without showing anything.
  appEvents.emit("service-returned");
  await expect.poll(() => source.loaded()).toBeDefined();
  // One more key proves that the text field still has the focus after the late arrival.
  await userEvent.keyboard("?");
  expect((text.element() as HTMLTextAreaElement).value).toMatch(/^Notes!+\?$/);
  await expect.element(page.getByLabelText("Search")).not.toBeInTheDocument();
});
