/*
 * Runs SoundFile against WAV files that wavFile writes into a temporary folder. Time comes from a
 * MemoryClock, so sound flows only when a test advances it, and what listeners get can be compared
 * sample by sample. The cases cover looping, ending a capture before and after it begins, and
 * files that have to be refused.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { MemoryClock } from "../memory/memory-clock";
import { SoundFile } from "./sound-file";

const folder = mkdtempSync(join(tmpdir(), "korvel-sound-"));
afterAll(() => rmSync(folder, { recursive: true }));

const HEADER = { riff: "RIFF", format: 1, channels: 1, rate: 1000, bits: 16 };

/** With a chunk between header and samples that players skip, as many programs write one. */
function wavFile(name: string, samples: readonly number[], changes: Partial<typeof HEADER> = {}): string {
  const { riff, format, channels, rate, bits } = { ...HEADER, ...changes };
  // Bytes 8 to 13 stay zero: the byte rate and block size of a WAV format chunk, which these tests
  // leave out.
  const fields = Buffer.alloc(16);
  fields.writeUInt16LE(format, 0);
  fields.writeUInt16LE(channels, 2);
  fields.writeUInt32LE(rate, 4);
  fields.writeUInt16LE(bits, 14);
  const chunk = (id: string, content: Buffer) => {
    const length = Buffer.alloc(4);
    length.writeUInt32LE(content.length);
    // RIFF chunks are padded to an even length, and the padding isn't counted: "odd" declares 3
    // bytes but takes up 4.
    return Buffer.concat([Buffer.from(id), length, content, Buffer.alloc(content.length % 2)]);
  };
  const sound = chunk("data", Buffer.from(Int16Array.from(samples).buffer));
  const chunks = [chunk("fmt ", fields), chunk("LIST", Buffer.from("odd")), sound];
  const file = join(folder, name);
  writeFileSync(file, Buffer.concat([chunk(riff, Buffer.from("WAVE")), ...chunks]));
  return file;
}

test("both sources hear the file in real time, over and over, until the capture ends", async () => {
  const clock = new MemoryClock();
  // 50 frames of two channels.
  const samples = Array.from({ length: 100 }, (_, index) => index);
  const sound = new SoundFile(wavFile("two.wav", samples, { channels: 2 }), clock);
  const heard = { system: [] as number[], microphone: [] as number[] };
  await sound.captureAudio((chunk, sampleRate, channelsCount, source) => {
    expect([sampleRate, channelsCount]).toEqual([1000, 2]);
    heard[source].push(...chunk);
  });
  // At 1000 frames a second these are 120 frames or 240 samples: the 100 samples twice, then 40
  // more. The chunks of 40 frames cross the end of the file at frames 50 and 100.
  await clock.advance(120);
  expect(heard.system).toEqual([...samples, ...samples, ...samples.slice(0, 40)]);
  expect(heard.microphone).toEqual(heard.system);
  sound.stopCapture();
  await clock.advance(120);
  expect(heard.system).toHaveLength(240);
});

test("a capture that ends while its file is read never begins", async () => {
  const clock = new MemoryClock();
  const sound = new SoundFile(wavFile("ended.wav", [1, 2, 3]), clock);
  const heard: number[] = [];
  // Not awaited: the call runs up to the reading of the file, so stopCapture comes in between and
  // makes this capture outdated.
  const begun = sound.captureAudio((chunk) => heard.push(...chunk));
  sound.stopCapture();
  await begun;
  await clock.advance(200);
  expect(heard).toEqual([]);
});

test.each([
  { name: "no file", file: () => undefined, failure: "There is no sound to record" },
  {
    name: "another kind of file",
    file: () => wavFile("a", [1], { riff: "OggS" }),
    failure: "isn't a WAV file",
  },
  { name: "packed samples", file: () => wavFile("b", [1], { format: 85 }), failure: "no 16-bit samples" },
  { name: "silence without length", file: () => wavFile("c", []), failure: "no 16-bit samples" },
])("a capture fails with $name instead of hearing nothing", async ({ file, failure }) => {
  const sound = new SoundFile(file(), new MemoryClock());
  await expect(sound.captureAudio(() => {})).rejects.toThrow(failure);
});
