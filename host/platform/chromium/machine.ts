/*
 * Implements the machine's side of the platform for a client whose windows are browser pages:
 * system facts, timers, displays, idle time and child programs. System facts are read from Node
 * directly, while displays and user activity are known only as far as callers report them through
 * `update`, `pointerPosition` and `noticeUser`. Displays and child programs pass changes on as
 * events, so whoever uses them subscribes instead of asking again.
 */
import { execFile, execFileSync, spawn } from "node:child_process";
import { arch, networkInterfaces, release, platform as systemPlatform } from "node:os";
import { promisify } from "node:util";
import { systemClock } from "@/shared/clock";
import { Emitter } from "../events";
import type {
  Display,
  Displays,
  HostClock,
  Power,
  PowerEvents,
  ProgramEvents,
  ProgramOptions,
  Programs,
  RunningProgram,
  SystemInfo,
} from "../platform";
import { nearestDisplay } from "../rectangles";
import type { Point } from "../window";
import { keepAwake } from "./keep-awake";
import type { ScreenInfo } from "./protocol";

const SYSTEMS: Readonly<Record<string, SystemInfo["name"]>> = { darwin: "macos", win32: "windows" };

/** `pretended` lets functions of another system be tried here. */
export function systemInfo(pretended?: string): SystemInfo {
  // A system that isn't in the table counts as Linux.
  const actual = SYSTEMS[systemPlatform()] ?? "linux";
  // Any other pretended name, `linux` included, falls back to the actual system.
  const name = pretended === "macos" || pretended === "windows" ? pretended : actual;
  return {
    name,
    release: release(),
    architecture: arch(),
    locale: Intl.DateTimeFormat().resolvedOptions().locale,
    version: name === actual ? systemVersion(actual) : PRETENDED_VERSIONS[name],
    userGroups: async () => (name === actual ? userGroups() : ["admin"]),
  };
}

const PRETENDED_VERSIONS = { macos: "15.0", windows: "10.0.26100", linux: "" };

function systemVersion(name: SystemInfo["name"]): string {
  // On macOS `release()` gives the version of the Darwin kernel, not that of the system, so a tool
  // is asked. The call blocks until the tool has answered.
  if (name !== "macos") return release();
  return execFileSync("/usr/bin/sw_vers", ["-productVersion"], { encoding: "utf8" }).trim();
}

async function userGroups(): Promise<readonly string[]> {
  const { stdout } = await promisify(execFile)("id", ["-Gn"]);
  return stdout.trim().split(/\s+/);
}

export const processClock: HostClock = {
  ...systemClock,
  after(ms, run) {
    const timer = setTimeout(run, ms);
    return () => clearTimeout(timer);
  },
  every(ms, run) {
    const timer = setInterval(run, ms);
    return () => clearInterval(timer);
  },
};

/**
 * One address beyond loopback is enough. Nothing is sent, so this doesn't tell whether the
 * internet can be reached.
 */
export function isOnline(): boolean {
  return Object.values(networkInterfaces()).some((addresses) => addresses?.some(({ internal }) => !internal));
}

/** What the browser last told of the screens, and where a page last saw the pointer. */
export class BrowserDisplays extends Emitter<{ changed: undefined }> implements Displays {
  pointerPosition: Point = { x: 0, y: 0 };
  #all: readonly Display[] = [];

  constructor(screens: readonly ScreenInfo[]) {
    super();
    this.update(screens);
  }

  all = () => this.#all;
  pointer = () => this.pointerPosition;
  nearestTo = (point: Point) => nearestDisplay(this.#all, point) ?? this.primary();

  /**
   * Relies on `update` having put the primary screen first. It throws as long as no screen was
   * ever reported.
   */
  primary(): Display {
    const [first] = this.#all;
    if (!first) throw new Error("This machine has no display.");
    return first;
  }

  update(screens: readonly ScreenInfo[]): void {
    // Sorts a copy, as the list belongs to the caller. The sort is stable: the primary screen
    // moves to the front and the others keep their order.
    const next = [...screens]
      .sort((a, b) => Number(b.isPrimary) - Number(a.isPrimary))
      .map(({ id, left, top, width, height, devicePixelRatio, ...available }) => ({
        id: Number(id),
        bounds: { x: left, y: top, width, height },
        workArea: {
          x: available.availLeft,
          y: available.availTop,
          width: available.availWidth,
          height: available.availHeight,
        },
        scaleFactor: devicePixelRatio,
      }));
    // An empty report keeps the screens known so far, and an equal one raises no event. Comparing
    // as text works because the fields are built in the same order each time.
    if (next.length === 0 || JSON.stringify(next) === JSON.stringify(this.#all)) return;
    this.#all = next;
    this.emit("changed", undefined);
  }
}

/** Sees the user only inside the client's windows. */
export class ChromiumPower extends Emitter<PowerEvents> implements Power {
  #activeAt = systemClock.now();
  idleSeconds = () => Math.floor((systemClock.now() - this.#activeAt) / 1000);
  preventSuspension = keepAwake;

  noticeUser(): void {
    this.#activeAt = systemClock.now();
  }

  /**
   * After `pretendIdle(90)`, `idleSeconds` answers 90 and goes on counting until `noticeUser` sets
   * it back to 0.
   */
  pretendIdle(seconds: number): void {
    this.#activeAt = systemClock.now() - seconds * 1000;
  }
}

class ChildProgram extends Emitter<ProgramEvents> implements RunningProgram {
  readonly #process;

  constructor(program: string, args: readonly string[], options: ProgramOptions) {
    super();
    const { detached = false, input = false, environment } = options;
    // A detached program gets no pipes, so its three streams are null and it raises neither output
    // event.
    this.#process = spawn(program, args, {
      detached,
      stdio: detached ? "ignore" : [input ? "pipe" : "ignore", "pipe", "pipe"],
      windowsHide: true,
      env: { ...process.env, ...environment },
    });
    const { stdin, stdout, stderr } = this.#process;
    // It has stopped reading because it ends, and its exit tells that.
    stdin?.on("error", () => {});
    // Decoding in the stream keeps a character whole when its bytes arrive in two chunks.
    stdout?.setEncoding("utf8").on("data", (text: string) => this.emit("output", text));
    stdout?.on("error", (error) => this.emit("error", { error, source: "output" }));
    stderr?.setEncoding("utf8").on("data", (text: string) => this.emit("error-output", text));
    stderr?.on("error", (error) => this.emit("error", { error, source: "error-output" }));
    // A program that can't be found is reported here, after the constructor has returned, so a
    // caller has time to subscribe.
    this.#process.on("error", (error) => this.emit("error", { error, source: "start" }));
    // Its output may come after its exit.
    this.#process.on("close", (code, signal) => this.emit("exit", { code, signal }));
    // Lets this process end while the detached program runs on.
    if (detached) this.#process.unref();
  }

  /**
   * Without the `input` option there is no pipe, and the text is dropped.
   */
  write(text: string): void {
    this.#process.stdin?.write(text);
  }

  /**
   * Only sends the signal. The program has ended once `exit` is emitted.
   */
  stop(): void {
    this.#process.kill();
  }
}

export const childPrograms: Pick<Programs, "start"> = {
  start: (program, args, options = {}) => new ChildProgram(program, args, options),
};
