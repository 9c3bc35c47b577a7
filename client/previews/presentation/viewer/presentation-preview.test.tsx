/*
 * Drives a presentation preview in a real browser as a person would: turning slides, presenting
 * them, meeting files that can't be shown, and commenting on a region. Each test serves bytes
 * through a fake service, opens the view and checks what appears. Every sample slide is one flat
 * colour, so a single pixel from the middle of a canvas tells which slide was drawn. Drawing is
 * asynchronous, so colours are polled for rather than read once.
 */
import { strToU8, zipSync } from "fflate";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { FileAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import {
  type ComposerAttachments,
  ComposerAttachmentsContext,
  type FileAnnotationInput,
} from "@/client/core/chat/composer-attachments-context";
import { isTarget } from "@/client/previews/annotations/annotation-target";
import { PreviewHeader } from "@/client/previews/header/preview-header";
import { PreviewHeaderProvider } from "@/client/previews/header/preview-header-provider";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { PresentationPreview } from "./presentation-preview";

/**
 * The id has to agree with the paths in `serve`. The name comes back in the screenshot's file
 * name, and all three fields are expected on an added annotation.
 */
const FILE = { fileId: "file_1", fileName: "season.pptx", fileContentType: "" };
/** Of a slide, in EMU. */
const [WIDTH, HEIGHT] = [9_144_000, 5_143_500];

/**
 * The order matters to the tests: slide 1 is red, slide 2 green and slide 3 blue.
 */
const COLORS = ["ff0000", "00ff00", "0000ff"];

/** A presentation whose slides are filled with one colour each. */
function samplePresentation(colors: readonly string[]): Uint8Array<ArrayBuffer> {
  const slide = (color: string) => `<sld><cSld>
    <bg><bgPr><solidFill><srgbClr val="${color}"/></solidFill></bgPr></bg><spTree/>
  </cSld></sld>`;
  // Slide parts are numbered from 1 while the array counts from 0, so the first colour lands in
  // `slide1.xml`. Without colours the archive holds the presentation part alone.
  const slides = colors.map((color, index) => [`ppt/slides/slide${index + 1}.xml`, strToU8(slide(color))]);
  return zipSync({
    "ppt/presentation.xml": strToU8(`<presentation><sldSz cx="${WIDTH}" cy="${HEIGHT}"/></presentation>`),
    ...Object.fromEntries(slides),
  }) as Uint8Array<ArrayBuffer>;
}

/**
 * Loading takes two requests: the first answers with a URL, the second gives the bytes at that
 * URL's path. The response is made anew for each request, because a body can be read only once.
 */
function serve(bytes: Uint8Array<ArrayBuffer>) {
  fakeService({
    "GET /files/file_1/view": { data: { url: "http://files.example/file_1" } },
    "GET /file_1": () => new Response(bytes),
  });
}

/**
 * The header stands under the same provider as the preview, since the viewer sends its Present and
 * Annotate buttons there through a portal.
 */
const preview = (
  <PreviewHeaderProvider>
    <PreviewHeader />
    <PresentationPreview {...FILE} />
  </PreviewHeaderProvider>
);

/** The colour in the middle of a drawn slide. */
function colorOf(name: string): string | undefined {
  const canvas = page.getByRole("img", { name, exact: true }).query();
  // Undefined while there is no such canvas, so that a poll tries again instead of breaking off.
  if (!(canvas instanceof HTMLCanvasElement)) return undefined;
  const { width, height } = canvas;
  const pixel = canvas.getContext("2d")?.getImageData(width / 2, height / 2, 1, 1).data ?? [];
  // The pixel has four bytes, the last of which is alpha. The other three become two hex digits
  // each: 0, 255, 0 gives "00ff00". A canvas that isn't painted yet gives "000000", which is none
  // of the sample colours.
  return [...pixel.slice(0, 3)].map((value) => value.toString(16).padStart(2, "0")).join("");
}

test("a presentation is turned slide by slide, chosen from beside it, and never past its ends", async () => {
  serve(samplePresentation(COLORS));
  await page.viewport(1000, 700);
  const screen = await openView(<div style={{ height: 600 }}>{preview}</div>, { user: ana });
  await expect.poll(() => colorOf("Slide 1")).toBe("ff0000");
  const previous = screen.getByRole("button", { name: "Previous slide" });
  await expect.element(previous).toHaveAttribute("aria-disabled", "true");

  await screen.getByRole("button", { name: "Next slide" }).click();
  await expect.poll(() => colorOf("Slide 2")).toBe("00ff00");
  const third = screen.getByRole("button", { name: "Show slide 3" });
  // The picture may come later than the button that holds it.
  await expect.poll(() => third.element().querySelector("img")?.src).toContain("data:image/png");
  await third.click();
  await expect.poll(() => colorOf("Slide 3")).toBe("0000ff");
  await expect.element(third).toHaveAttribute("aria-pressed", "true");
});

test("a slideshow begins at the slide on show, follows the keys, and ends with the full screen", async () => {
  serve(samplePresentation(COLORS));
  await page.viewport(1000, 700);
  const screen = await openView(<div style={{ height: 600 }}>{preview}</div>, { user: ana });
  // Leaves the first slide, so that a show which ignored its start index would be noticed.
  await screen.getByRole("button", { name: "Next slide" }).click();
  await screen.getByRole("button", { name: "Present" }).click();
  const show = screen.getByRole("dialog", { name: "Presentation slideshow" });
  // Keys are handled inside the dialog only, so the focus must be there before one is pressed.
  await expect.element(show).toHaveFocus();
  await expect.element(show.getByText("Slide 2 of 3")).toBeVisible();

  // Two steps forward from slide 2 of 3: the first reaches slide 3, the second is held there.
  await userEvent.keyboard(" {PageDown}");
  await expect.element(show.getByText("Slide 3 of 3")).toBeVisible();
  await expect.poll(() => colorOf("Fullscreen slide 3")).toBe("0000ff");
  // Three steps back from slide 3 lead to 2, then 1, and the last one is held at 1.
  await userEvent.keyboard("{PageUp}{ArrowLeft}{ArrowLeft}");
  await expect.element(show.getByText("Slide 1 of 3")).toBeVisible();
  // Space turns the slide, whichever button has the focus.
  show.getByRole("button", { name: "Exit slideshow" }).element().focus();
  // If the focused button took the key, the show would close; instead it goes from slide 1 to
  // slide 2.
  await userEvent.keyboard(" ");
  await expect.element(show.getByText("Slide 2 of 3")).toBeVisible();

  // Where the browser granted the full screen, leaving it fires the event. Elsewhere the event is
  // sent by hand, and the show closes because no element is in full screen.
  if (document.fullscreenElement) await document.exitFullscreen();
  else document.dispatchEvent(new Event("fullscreenchange"));
  await expect.element(show).not.toBeInTheDocument();
  await expect.element(screen.getByRole("img", { name: "Slide 2" })).toBeVisible();
});

// A zip archive keeps its directory at the end, so the first 300 bytes of one lack it. The last
// case is a readable archive that names a slide size but has no slide.
test.each([
  ["bytes that are no presentation", new Uint8Array([1, 2, 3])],
  ["a presentation that is cut off", samplePresentation(COLORS).slice(0, 300)],
  ["a presentation without slides", samplePresentation([])],
])("%s end in the error state", async (_, bytes) => {
  serve(bytes);
  const screen = await openView(<div style={{ height: 600 }}>{preview}</div>, { user: ana });
  await expect.element(screen.getByText("Failed to load preview")).toBeVisible();
});

/** A composer in which comments on files gather. */
function Composer({ onAdd }: { onAdd: (annotation: FileAnnotationInput) => void }) {
  // A small store takes the composer's place: `get` gives the present snapshot and `subscribe`
  // tells of the next one, so that an added comment returns to the preview as an attachment. Kept
  // in state, the store stays the same object from render to render.
  const [source] = useState(() => {
    const listeners = new Set<() => void>();
    const add = (annotation: FileAnnotationInput) => {
      // The spy gets the annotation with its screenshot, which the attachment below leaves out.
      onAdd(annotation);
      const { screenshotFile, ...rest } = annotation;
      // The body serves as the id too, so comments within one test need different texts.
      const attachment: FileAnnotationAttachment = {
        ...rest,
        type: "file_annotation",
        localId: annotation.body,
        screenshotBlobUrl: null,
        screenshotFileId: null,
        screenshotSignedUrl: null,
      };
      // A new object takes the old one's place before the listeners are told, so that they read
      // the new snapshot and can tell it from the last.
      current = {
        ...current,
        fileAnnotationAttachments: [...current.fileAnnotationAttachments, attachment],
      };
      for (const listener of listeners) listener();
    };
    // `add` refers to this variable before it is declared, which works because it is called only
    // after the initializer has finished. The cast lets these few members pass for the whole type.
    let current = {
      fileAnnotationsEnabled: true,
      fileAnnotationAttachments: [],
      addFileAnnotationAttachment: add,
      updateFileAnnotationAttachmentBody: () => {},
    } as unknown as ComposerAttachments;
    return {
      get: () => current,
      subscribe: (listener: () => void) => {
        listeners.add(listener);
        return () => listeners.delete(listener);
      },
    };
  });
  return (
    <ComposerAttachmentsContext value={source}>
      <div style={{ height: 600 }}>{preview}</div>
    </ComposerAttachmentsContext>
  );
}

test("a comment on a region keeps its place on the slide, and numbers run through the file", async () => {
  serve(samplePresentation(COLORS));
  await page.viewport(1000, 700);
  const onAdd = vi.fn<(annotation: FileAnnotationInput) => void>();
  const screen = await openView(<Composer onAdd={onAdd} />, { user: ana });
  await expect.poll(() => colorOf("Slide 1")).toBe("ff0000");
  await screen.getByRole("button", { name: "Annotate" }).click();

  // Drags from a quarter to a half of the layer in both directions, which makes a region a quarter
  // as wide and as high as the layer. Waiting for the text box to go makes sure that the comment
  // is finished before the test turns the slide or begins another.
  const comment = async (text: string) => {
    const layer = document.querySelector("[data-annotation-capture]");
    if (!layer) throw new Error("Nothing takes the press");
    const { width, height } = layer.getBoundingClientRect();
    const at = (share: number) => ({ x: width * share, y: height * share });
    await userEvent.dragAndDrop(layer, layer, { sourcePosition: at(0.25), targetPosition: at(0.5) });
    await userEvent.fill(screen.getByRole("textbox"), text);
    await userEvent.keyboard("{Enter}");
    await expect.element(screen.getByRole("textbox")).not.toBeInTheDocument();
  };
  await comment("First");
  await screen.getByRole("button", { name: "Next slide" }).click();
  await comment("Second");
  // The only comment on this slide still carries the number 2, because numbers count the file's
  // attachments and not the slide's. Number 1 belongs to the first slide and isn't drawn here.
  await expect.element(screen.getByRole("button", { name: "Annotation 2" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Annotation 1" })).not.toBeInTheDocument();

  const [annotation] = onAdd.mock.calls[1] ?? [];
  if (!annotation || !isTarget(annotation.target, "presentation_region"))
    throw new Error("Nothing was added");
  expect(annotation).toMatchObject({ ...FILE, body: "Second" });
  expect(annotation.screenshotFile?.name).toBe("season.pptx-slide-2-annotation.png");
  const { slide_index, slide_label, frame } = annotation.target;
  // The index counts from 0 and the label from 1, so the second slide has 1 and "2".
  expect([slide_index, slide_label]).toEqual([1, "2"]);
  // The frame is in the deck's units, not in pixels: a quarter of 9,144,000 is 2,286,000.
  expect(frame.x / WIDTH).toBeCloseTo(0.25, 2);
  expect(frame.height / HEIGHT).toBeCloseTo(0.25, 2);

  // The marker stands at the region's right corner, however large the slide is.
  await page.viewport(500, 700);
  await expect
    .poll(() => {
      const slide = screen.getByRole("img", { name: "Slide 2" }).element().getBoundingClientRect();
      const marker = screen.getByRole("button", { name: "Annotation 2" }).element().getBoundingClientRect();
      // False until the slide has shrunk below 500 pixels, so the poll waits for the new layout.
      // Then it is the marker's centre as a share of the slide's width: a region from 0.25 to 0.5
      // has its right side at 0.5.
      return slide.width < 500 && (marker.x + marker.width / 2 - slide.x) / slide.width;
    })
    .toBeCloseTo(0.5, 1);
});
