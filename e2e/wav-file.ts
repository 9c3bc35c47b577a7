/*
 * Puts a header of 44 bytes before the samples and writes both as one WAV file.
 */
import { writeFileSync } from "node:fs";
import { sayWords } from "@/service/speech/spoken-words";

const SAMPLE_RATE = 48_000;
const HEADER_BYTES = 44;

/** Writes spoken words as Chromium plays them for a microphone. */
export function writeWavFile(path: string, words: readonly string[]): void {
  // Fractions are cut off: 0.5 becomes 16,383, and 1 becomes 32,767, the most that 16 bits hold.
  const samples = Int16Array.from(sayWords(words, SAMPLE_RATE), (sample) => sample * 32_767);
  const header = Buffer.alloc(HEADER_BYTES);
  header.write("RIFF", 0);
  // The first 8 bytes don't count, so this is 36 plus the bytes of the samples.
  header.writeUInt32LE(HEADER_BYTES - 8 + samples.byteLength, 4);
  header.write("WAVEfmt ", 8);
  header.writeUInt32LE(16, 16);
  // Plain samples, of one channel.
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(SAMPLE_RATE, 24);
  // Bytes for a second: 48,000 samples of 2 bytes make 96,000.
  header.writeUInt32LE(SAMPLE_RATE * 2, 28);
  header.writeUInt16LE(2, 32);
  header.writeUInt16LE(16, 34);
  header.write("data", 36);
  header.writeUInt32LE(samples.byteLength, 40);
  writeFileSync(path, Buffer.concat([header, Buffer.from(samples.buffer)]));
}
