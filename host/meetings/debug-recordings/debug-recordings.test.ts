/*
 * Runs the WAV writer and the ffmpeg mix against real files in a temporary folder made anew for
 * each test and removed afterwards. The memory platform supplies the clock and the program starts,
 * so file names are predictable and ffmpeg is never really run. The tests play its part by
 * emitting output and exit codes, then compare which files are left.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform, type MemoryPlatform } from "@/host/platform/memory/memory-platform";
import { DebugWriter } from "./debug-writer";
import { mergeDebugRecordings } from "./merge-debug-recordings";

let userData: string;
let platform: MemoryPlatform;
beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), "korvel-debug-recordings-"));
  platform = createMemoryPlatform({ userData });
});
afterEach(() => rmSync(userData, { recursive: true }));

const files = () => readdirSync(userData);

describe("a source's file", () => {
  const write = (isWanted: boolean) => {
    const format = { sampleRate: 48_000, channelsCount: 2 };
    const writer = new DebugWriter({ platform, fileSuffix: "system", ...format, isWanted });
    const samples = Int16Array.of(1, 2, 3, 4);
    writer.addChunk(samples);
    // Wiped while the write may still be queued: the file holds 1, 2, 3, 4 only because addChunk
    // took a copy.
    samples.fill(0);
    writer.addChunk(Int16Array.of(-1, -2));
    return writer.finish();
  };

  it("holds the samples as they came, and how many there are", async () => {
    const path = (await write(true)) ?? "";
    expect(path).toBe(join(userData, "2026-01-05T09-00-00-000Z-system.wav"));
    const wav = readFileSync(path);
    // Six samples of two bytes make 12; the rest of the file counts 44 - 8 = 36 header bytes more.
    expect([wav.readUInt32LE(4), wav.readUInt32LE(40)]).toEqual([36 + 12, 12]);
    // 48,000 frames of two channels with two bytes each are 192,000 bytes a second.
    expect([wav.readUInt16LE(22), wav.readUInt32LE(24), wav.readUInt32LE(28)]).toEqual([2, 48_000, 192_000]);
    expect([0, 2, 4, 6, 8, 10].map((at) => wav.readInt16LE(44 + at))).toEqual([1, 2, 3, 4, -1, -2]);
    expect(wav).toHaveLength(56);
  });

  it("isn't written unless that was asked for", async () => {
    expect(await write(false)).toBeNull();
    expect(files()).toEqual([]);
  });
});

describe("mixing both sources", () => {
  async function merge(versions: string, code: number) {
    const [systemFile, microphoneFile] = ["system.wav", "microphone.wav"].map((name) => join(userData, name));
    for (const file of [systemFile, microphoneFile]) writeFileSync(file ?? "", "");
    const log = recordingLog();
    const merged = mergeDebugRecordings(
      { systemFile: systemFile ?? "", microphoneFile: microphoneFile ?? "" },
      platform,
      log,
    );
    // The version check has been started by the time the call returns its promise. The mix starts
    // only after the check's exit was handled, hence the wait below.
    const [check] = platform.programs.started;
    check?.emit("output", versions);
    check?.emit("exit", { code: 0, signal: null });
    if (versions) {
      await vi.waitFor(() => expect(platform.programs.started).toHaveLength(2));
      const mix = platform.programs.started[1];
      // The output file is the last argument. It is written even when the mix is to fail, like a
      // half-finished one.
      writeFileSync(mix?.arguments.at(-1) ?? "", "sound");
      mix?.emit("exit", { code, signal: null });
    }
    await merged;
    return log.lines.map(({ level }) => level);
  }

  it("leaves the mix alone", async () => {
    expect(await merge("ffmpeg version 7", 0)).toEqual([]);
    expect(files()).toEqual(["2026-01-05T09-00-00-000Z.mp3"]);
  });

  it("keeps the sources when it fails half-way", async () => {
    expect(await merge("ffmpeg version 7", 1)).toEqual(["error"]);
    expect(files()).toContain("system.wav");
    expect(files()).toContain("microphone.wav");
  });

  it("keeps the sources where ffmpeg is missing", async () => {
    // The check exits with 0 here as well: what counts is that its output doesn't mention ffmpeg.
    expect(await merge("", 0)).toEqual(["debug"]);
    expect(files()).toHaveLength(2);
  });
});
