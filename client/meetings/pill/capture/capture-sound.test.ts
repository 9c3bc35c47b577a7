/*
 * Checks how captureSound closes its streams and reports failure, with the browser's two capture
 * calls replaced by streams made on the spot, so no device or prompt is needed.
 */
import "@/client/testing/desktop-host";
import { afterEach, expect, test, vi } from "vitest";
import { desktopHost } from "@/client/testing/desktop-host";
import { captureSound } from "./capture-sound";

const microphone = () => new AudioContext().createMediaStreamDestination().stream;
/**
 * A canvas stream carries a video track and no audio track, which is the very case that has to
 * fail.
 */
const silentScreen = () => document.createElement("canvas").captureStream();
const isOpen = (stream: MediaStream) => stream.getTracks().some(({ readyState }) => readyState === "live");
const errors = () => desktopHost.heard("windows-audio-capture-error");

afterEach(() => {
  vi.restoreAllMocks();
});

test("without the system's sound the host hears why, once, and nothing goes on listening", async () => {
  const [voice, screen] = [microphone(), silentScreen()];
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockResolvedValue(voice);
  vi.spyOn(navigator.mediaDevices, "getDisplayMedia").mockResolvedValue(screen);
  const end = captureSound();
  await expect.poll(errors).toEqual([{ error: "No system audio track found from display capture" }]);
  expect([isOpen(voice), isOpen(screen)]).toEqual([false, false]);
  end();
  expect(errors()).toHaveLength(1);
});

test("a microphone that opens after the recording's end is closed at once", async () => {
  // Errors from an earlier test may still be in the list, so the count is compared with this one.
  const before = errors().length;
  const voice = microphone();
  let open = (_stream: MediaStream) => {};
  const opening = new Promise<MediaStream>((resolve) => {
    open = resolve;
  });
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockReturnValue(opening);
  vi.spyOn(navigator.mediaDevices, "getDisplayMedia").mockRejectedValue(new Error("Too late to matter"));
  // Starts and ends at once, while the microphone is still pending. The rejected screen capture
  // must go unreported too.
  captureSound()();
  open(voice);
  await expect.poll(() => isOpen(voice)).toBe(false);
  expect(errors()).toHaveLength(before);
});
