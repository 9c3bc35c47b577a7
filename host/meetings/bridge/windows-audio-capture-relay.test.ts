/*
 * Checks what the relay hands to a recording, using a fake canceller that halves samples, so that
 * treated sound is told from untreated by its numbers. Each test builds its own relay, starts a
 * recording where it needs one and then feeds it chunks as a page would.
 */
import { describe, expect, it, vi } from "vitest";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { WindowsAudioCaptureRelay } from "./windows-audio-capture-relay";

/**
 * With canWork false the canceller's init fails, as on a machine that can't run it.
 */
function setUp({ canWork = true, isWindows = true } = {}) {
  const canceller = {
    init: vi.fn(() => canWork),
    setHeadphonesConnected: vi.fn(),
    feedRender: vi.fn(),
    // 1000 becomes 500 and -2 becomes -1.
    processCapture: (samples: Int16Array) => samples.map((sample) => sample / 2),
    dispose: vi.fn(),
  };
  const options = { logWarn: vi.fn(), logError: vi.fn(), captureException: vi.fn() };
  const relay = new WindowsAudioCaptureRelay({
    ...options,
    // The timer does nothing, so the look for lost sound plays no part in these tests.
    getNativeWindowsAecClient: () => canceller,
    isWindows: () => isWindows,
    clock: { every: () => () => {} },
  });
  const heard: unknown[] = [];
  const record = () =>
    relay.captureAudio((samples, ...format) => heard.push([[...samples], ...format]), {
      echoCancellation: true,
    });
  /** The samples 1000 and -2, at an odd place of the memory that they came in. */
  const say = (source: AudioSource, sampleRate = 16_000, channelsCount = 1) => {
    // Little-endian: e8 03 is 1000 and fe ff is -2. An Int16Array can't be laid over an odd
    // offset, so this fails unless the relay copies the bytes.
    const chunk = Uint8Array.of(0, 0xe8, 0x03, 0xfe, 0xff).subarray(1);
    relay.handleCaptureChunk({ chunk, sampleRate, channelsCount, source });
  };
  return { relay, canceller, heard, record, say, ...options };
}

describe("a page's sound", () => {
  it("reaches the recording, the microphone's without what the speakers play", async () => {
    const { relay, canceller, heard, record, say } = setUp();
    // Nobody records yet, so this chunk is dropped and is missing from what is heard below.
    say("microphone");
    // Told before the capture: the relay has to remember it and pass it on once the canceller has
    // started.
    relay.handleOutputState({ headphonesConnected: true });
    await record();
    expect(canceller.setHeadphonesConnected).toHaveBeenCalledExactlyOnceWith(true);
    say("system");
    say("microphone");
    relay.stopCapture();
    say("microphone");
    expect(heard).toEqual([
      [[1000, -2], 16_000, 1, "system"],
      [[500, -1], 16_000, 1, "microphone"],
    ]);
    expect(canceller.feedRender).toHaveBeenCalledExactlyOnceWith(Int16Array.of(1000, -2));
  });

  it("passes as it is in a format that the canceller doesn't know, which is logged once", async () => {
    const { heard, record, say, logWarn } = setUp();
    await record();
    say("microphone", 48_000, 2);
    say("microphone", 48_000, 2);
    expect(heard).toEqual(Array(2).fill([[1000, -2], 48_000, 2, "microphone"]));
    // Two chunks, one warning: the relay remembers that it has warned until the next capture
    // starts.
    expect(logWarn).toHaveBeenCalledOnce();
  });

  it("passes as it is where there is no canceller", async () => {
    const { heard, record, say, logWarn } = setUp({ canWork: false });
    await record();
    say("microphone");
    expect(heard).toEqual([[[1000, -2], 16_000, 1, "microphone"]]);
    // This warning comes from the failed start, not from the chunk's format.
    expect(logWarn).toHaveBeenCalledOnce();
  });
});

it("a failure counts only while something is recorded", async () => {
  const { relay, heard, record, say, captureException } = setUp();
  expect(relay.handleCaptureError("early")).toBe(false);
  await record();
  expect(relay.handleCaptureError("device lost")).toBe(true);
  // The first error has already stopped the capture, so this one ends nothing and isn't reported.
  expect(relay.handleCaptureError("again")).toBe(false);
  say("microphone");
  expect(heard).toEqual([]);
  expect(captureException).toHaveBeenCalledOnce();
});
