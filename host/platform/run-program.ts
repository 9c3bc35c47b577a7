import type { HostClock, Programs } from "./platform";

export interface ProgramResult {
  /** None when a signal ended it. */
  readonly code: number | null;
  readonly output: string;
}

/** Runs a program to its end. Rejects when it can't start, and when it runs longer than the limit, which stops it. */
export function runProgram(
  programs: Programs,
  program: string,
  args: readonly string[],
  limit?: { readonly clock: HostClock; readonly ms: number },
): Promise<ProgramResult> {
  return new Promise((resolve, reject) => {
    let output = "";
    const running = programs.start(program, args);
    const cancelLimit = limit?.clock.after(limit.ms, () => {
      running.stop();
      reject(new Error(`${program} still ran after ${limit.ms} ms`));
    });
    running.on("output", (text) => {
      output += text;
    });
    running.on("error", ({ error }) => {
      cancelLimit?.();
      reject(error);
    });
    running.on("exit", ({ code }) => {
      cancelLimit?.();
      resolve({ code, output });
    });
  });
}
