/*
 * Runs the overlay in a real browser, with mocks standing for the surface: one names the target
 * under a press, one takes the picture, one receives the finished annotation. The tests press on
 * the capture layer, type into the comment box and then check which mocks were called. Most of
 * them are about timing: an answer or a picture that arrives after the user has moved on must have
 * no effect.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ana, openView } from "@/client/testing/open-view";
import { AnnotationOverlay } from "./annotation-overlay";
import type { TextRangeTarget } from "./annotation-target";
import type { ScreenshotAttachment } from "./screenshots";
import type { OverlayAnnotation } from "./use-annotation-draft";

/**
 * The overlay passes a target on without reading it, so one fixed value serves for every press.
 */
const TARGET: TextRangeTarget = {
  type: "text_range",
  start_line: 1,
  end_line: 1,
  selected_text: "",
  selected_text_truncated: false,
};

interface SurfaceOptions {
  readonly isAnnotating?: boolean;
  readonly annotations?: readonly OverlayAnnotation<TextRangeTarget>[];
}

/** A surface of 600 by 400 whose answers the test gives. */
function prepareSurface() {
  // Made once per test and shared by each draw, so the call counts run on across rerenders. By
  // default every answer comes at once and there is no picture; a test overrides single calls with
  // the "Once" mocks.
  const maker = {
    createTarget: vi.fn(async () => ({ target: TARGET })),
    captureScreenshot: vi.fn(async () => undefined as ScreenshotAttachment | undefined),
    onSubmit: vi.fn(),
  };
  const draw = ({ isAnnotating = true, annotations = [] }: SurfaceOptions = {}) => (
    <div style={{ position: "relative", width: 600, height: 400 }}>
      <AnnotationOverlay isAnnotating={isAnnotating} annotations={annotations} {...maker} />
    </div>
  );
  return { ...maker, draw };
}

/**
 * The composer names its textarea after the placeholder, so this text has to match the one that
 * AnnotationOverlay passes.
 */
const box = () => page.getByRole("textbox", { name: "Describe a change, or ask a question" });

/**
 * The capture layer fills the surface, so x and y are surface coordinates. Down and up fall on the
 * same spot, which makes the drag 0 by 0 and thus a point. The layer exists only while annotating,
 * hence the explicit error.
 */
async function press(x: number, y: number) {
  const surface = document.querySelector("[data-annotation-capture]");
  if (!surface) throw new Error("Nothing takes the press");
  await userEvent.click(surface, { position: { x, y } });
}

test("a comment that is cancelled while its picture is taken is not added, and the picture is let go", async () => {
  const surface = prepareSurface();
  await openView(surface.draw(), { user: ana });
  await press(100, 100);
  await userEvent.fill(box(), "  Move this up ");
  // The promise below runs its callback at once, so the real resolver has replaced this empty
  // function before anything calls it.
  let finish: (screenshot: ScreenshotAttachment) => void = () => {};
  surface.captureScreenshot.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  await userEvent.keyboard("{Enter}");
  // Escape has to fall while the picture is pending. Pressed earlier, it would only test an
  // ordinary cancel.
  await expect.poll(() => surface.captureScreenshot.mock.calls.length).toBe(1);
  await userEvent.keyboard("{Escape}");
  await expect.element(box()).not.toBeInTheDocument();

  // Watched before the picture is delivered, so that the release can't be missed.
  const revoke = vi.spyOn(URL, "revokeObjectURL");
  finish({ file: new File([], "a.png"), blobUrl: "blob:a" });
  await expect.poll(() => revoke.mock.calls).toContainEqual(["blob:a"]);
  expect(surface.onSubmit).not.toHaveBeenCalled();

  // The same comment again, now with a picture call that resolves to undefined. The list below
  // holds exactly one call, which shows that the cancelled one was not sent late, and that the
  // text is trimmed on its way out.
  await press(100, 100);
  await userEvent.fill(box(), "  Move this up ");
  await userEvent.keyboard("{Enter}");
  await expect
    .poll(() => surface.onSubmit.mock.calls)
    .toEqual([[{ body: "Move this up", target: TARGET, screenshot: undefined }]]);
  await expect.element(box()).not.toBeInTheDocument();
});

test("a press beside the comment box only closes it; a failed picture leaves the text", async () => {
  const surface = prepareSurface();
  await openView(surface.draw(), { user: ana });
  await press(50, 50);
  await userEvent.fill(box(), "Why?");
  surface.captureScreenshot.mockRejectedValueOnce(new Error("no canvas"));
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Could not capture annotation screenshot")).toBeVisible();
  await expect.element(box()).toHaveValue("Why?");

  // Well clear of the box: for a point at (50, 50) it opens at left 78 and top 78, 380 wide. The
  // single createTarget call comes from the first press, so this one marked nothing.
  await press(20, 350);
  await expect.element(box()).not.toBeInTheDocument();
  expect(surface.createTarget).toHaveBeenCalledOnce();
});

test("an answer that comes after the mode was switched off opens no comment box", async () => {
  const surface = prepareSurface();
  let answer = () => {};
  const found = new Promise<{ target: TextRangeTarget }>((resolve) => {
    answer = () => resolve({ target: TARGET });
  });
  // Holds back the first answer only; the press at the end gets the usual immediate one.
  surface.createTarget.mockReturnValueOnce(found);
  const view = await openView(surface.draw(), { user: ana });
  await press(50, 50);
  await expect.poll(() => surface.createTarget.mock.calls.length).toBe(1);
  await view.rerender(surface.draw({ isAnnotating: false }));
  answer();
  await found;
  // A draft is drawn even with the mode off, and one wrongly kept would show here too. The last
  // press then proves that the dropped answer doesn't block new ones.
  await view.rerender(surface.draw());
  await expect.element(box()).not.toBeInTheDocument();
  await press(50, 50);
  await expect.element(box()).toBeVisible();
});

test("a comment is rewritten from its marker, without another picture", async () => {
  const surface = prepareSurface();
  const onUpdateBody = vi.fn();
  // onUpdateBody is what makes the marker open the box. The marker sits at the region's top right
  // corner, x 40 + 200 = 240 and y 40.
  const annotation: OverlayAnnotation<TextRangeTarget> = {
    id: "a1",
    label: 3,
    body: "Too small",
    target: TARGET,
    selection: { kind: "region", rect: { x: 40, y: 40, width: 200, height: 60 } },
    onUpdateBody,
  };
  await openView(surface.draw({ annotations: [annotation] }), { user: ana });
  // At its upper edge: a marker that gives way under the press would miss it.
  await userEvent.click(page.getByRole("button", { name: "Annotation 3" }), { position: { x: 12, y: 4 } });
  await expect.element(box()).toHaveValue("Too small");
  await userEvent.fill(box(), "Much too small");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => onUpdateBody.mock.calls).toEqual([["Much too small"]]);
  // Rewriting goes through onUpdateBody alone: no picture is taken and nothing is submitted as
  // new.
  expect([surface.captureScreenshot.mock.calls, surface.onSubmit.mock.calls]).toEqual([[], []]);
  await expect.element(page.getByRole("button", { name: "Annotation 3" })).toBeVisible();
});
