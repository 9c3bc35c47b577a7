/*
 * Runs the check in a child process and divides the processor seconds that its steps print by the
 * number of passed tests.
 */
import { spawnSync } from "node:child_process";
import type { Figure } from "./figure";

/** The whole check as `npm test` runs it, by what its steps tell of themselves. */
export default async function measureCheck(): Promise<Figure[]> {
  const { status, stdout } = spawnSync(process.execPath, ["tools/test.mjs"], {
    encoding: "utf8",
    env: { ...process.env, NO_COLOR: "1" },
    maxBuffer: Number.POSITIVE_INFINITY,
  });
  if (status !== 0) throw new Error(`The check failed:\n${stdout}`);
  const seconds = sum(stdout, /^✓ .*, processor ([\d.]+) s\)$/gm);
  // Takes both a bare count and one after the word Tests.
  const tests = sum(stdout, /^ +(?:Tests +)?(\d+) passed/gm);
  // A run of 350 s with 1,000 passed tests gives 350 ms a test.
  return [
    {
      what: "processor time of the whole check, a test",
      value: (seconds / tests) * 1000,
      unit: "ms",
      limit: 700,
    },
  ];
}

function sum(text: string, pattern: RegExp): number {
  return [...text.matchAll(pattern)].reduce((total, [, value]) => total + Number(value), 0);
}
