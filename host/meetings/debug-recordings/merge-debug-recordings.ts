import { rm } from "node:fs/promises";
import { join } from "node:path";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import { runProgram } from "@/host/platform/run-program";
import { fileTime, recordingsFolder } from "./debug-writer";

const FFMPEG = "ffmpeg";

export interface DebugRecordingFiles {
  readonly systemFile: string;
  readonly microphoneFile: string;
}

/** Mixes what both sources of a recording sounded like into one file, where ffmpeg is installed. Never rejects. */
export async function mergeDebugRecordings(
  { systemFile, microphoneFile }: DebugRecordingFiles,
  platform: Pick<Platform, "application" | "clock" | "programs">,
  log: Log,
): Promise<void> {
  if (!(await isFfmpegInstalled(platform))) {
    log.debug("ffmpeg is not installed. cannot merge audio files");
    return;
  }
  const outputFile = join(recordingsFolder(platform), `${fileTime(platform)}.mp3`);
  const inputs = ["-i", systemFile, "-i", microphoneFile];
  const mix = ["-filter_complex", "amix=inputs=2:duration=longest", "-acodec", "mp3"];
  try {
    const { code } = await runProgram(platform.programs, FFMPEG, [...inputs, ...mix, outputFile]);
    // A file may be there all the same, half written.
    if (code !== 0) throw new Error(`ffmpeg ended with code ${code}`);
    await Promise.all([rm(systemFile), rm(microphoneFile)]);
  } catch (error) {
    log.error("Failed to merge audio files", error);
  }
}

async function isFfmpegInstalled({ programs }: Pick<Platform, "programs">): Promise<boolean> {
  try {
    return (await runProgram(programs, FFMPEG, ["-version"])).output.includes("ffmpeg");
  } catch {
    // It can't be started: not installed.
    return false;
  }
}
