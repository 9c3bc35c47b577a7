/*
 * Plays real recorded films in the browser and checks what pauses them: being out of sight,
 * another film that begins, or the closing of the window. Each test makes its own film and reads
 * `paused` from the element itself. The desktop host is imported first, so its module runs before
 * the component and the modules that one loads.
 */
import "@/client/testing/desktop-host";
import { Activity } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { VideoPreview } from "./video-preview";

const SECOND_MS = 1000;

/** A film that goes on until somebody stops it. */
async function recordFilm(): Promise<string> {
  const canvas = document.createElement("canvas");
  const context = canvas.getContext("2d");
  const recorder = new MediaRecorder(canvas.captureStream(30));
  // Started without an interval, the recorder hands over its data once, after `stop`. The handler
  // has to be there by then.
  const recorded = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data);
  });
  recorder.start();
  const startedAt = performance.now();
  // A captured canvas yields a frame when something is drawn on it, so it is painted in each
  // animation frame for about a second.
  while (performance.now() - startedAt < SECOND_MS) {
    context?.fillRect(0, 0, Math.random() * 100, 100);
    await new Promise(requestAnimationFrame);
  }
  // Must come before the await below, which would otherwise wait forever.
  recorder.stop();
  return URL.createObjectURL(await recorded);
}

// The two cases stop the film by different ways. `contentVisibility` hides it from the observer's
// visibility check, while a hidden `Activity` keeps the element but runs the cleanup of its ref.
test.each([
  ["behind another tab of a panel", "covered"],
  ["on a page that waits", "waiting"],
] as const)("a film %s sounds no longer, and is where it was left", async (_, place) => {
  fakeService();
  const file = { id: "file_1", filename: "film.webm", signed_url: await recordFilm() };
  const view = (at?: "covered" | "waiting") => (
    <div style={{ width: 600, height: 400, contentVisibility: at === "covered" ? "hidden" : "visible" }}>
      <Activity mode={at === "waiting" ? "hidden" : "visible"}>
        <VideoPreview file={file} label="Film" />
      </Activity>
    </div>
  );
  const { rerender } = await openView(view(), { user: ana });
  const film = page.getByLabelText("Film").element() as HTMLVideoElement;
  // The recording lasts about a second. Without `loop` it would end and count as paused with no
  // help from the component.
  Object.assign(film, { muted: true, loop: true });
  await film.play();
  // Some way in, so that the position compared later differs from that of a fresh element, which
  // is 0.
  await expect.poll(() => film.currentTime).toBeGreaterThan(0.1);
  expect(film.paused).toBe(false);

  await rerender(view(place));
  await expect.poll(() => film.paused).toBe(true);
  const left = film.currentTime;
  await rerender(view());
  await expect.element(page.getByLabelText("Film")).toBeVisible();
  // Same element, same position: the film was neither rebuilt nor moved on meanwhile.
  expect([film.isConnected, film.currentTime]).toEqual([true, left]);
});

test("a film that begins stops the other one, which may lie under a dialog", async () => {
  fakeService();
  const signed_url = await recordFilm();
  const film = (name: string) => (
    <VideoPreview file={{ id: name, filename: `${name}.webm`, signed_url }} label={name} />
  );
  await openView([film("First"), film("Second")], { user: ana });
  const [first, second] = ["First", "Second"].map(
    (name) => page.getByLabelText(name).element() as HTMLVideoElement,
  );
  // Neither film is muted, because `stopOthers` passes over muted ones.
  await first?.play();
  await second?.play();
  await expect.poll(() => [first?.paused, second?.paused]).toEqual([true, false]);
});

test("a film sounds no longer in a window that was closed", async () => {
  fakeService();
  const file = { id: "file_1", filename: "film.webm", signed_url: await recordFilm() };
  await openView(<VideoPreview file={file} label="Film" />, { user: ana });
  const film = page.getByLabelText("Film").element() as HTMLVideoElement;
  film.loop = true;
  await film.play();
  // The film is still in sight, so the message alone has to stop it.
  desktopHost.tell("main-window:closed");
  await expect.poll(() => film.paused).toBe(true);
});
