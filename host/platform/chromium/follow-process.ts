import type { ShellApplication } from "../shell/shell-application";
import type { ChromiumPower } from "./machine";

/** One Ctrl+C can arrive twice: from the terminal, and from the command that started this process. */
const REPEAT_MS = 1000;

interface ProcessFollowers {
  readonly application: ShellApplication;
  readonly power: ChromiumPower;
}

/** What reaches the process from outside: failures nobody caught, and the wish that it ends. */
export function followProcess({ application, power }: ProcessFollowers): void {
  process.on("uncaughtException", (error) => {
    application.emit("failure", { kind: "uncaughtException", error });
  });
  process.on("unhandledRejection", (error) => {
    application.emit("failure", { kind: "unhandledRejection", error });
  });
  let askedAt: number | undefined;
  // The last one comes from a terminal that was closed.
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) {
    process.on(signal, () => {
      if (askedAt !== undefined && Date.now() - askedAt > REPEAT_MS) process.exit(1);
      askedAt ??= Date.now();
      // As when the machine shuts down: the client must not go on in the background.
      power.emit("shutdown", undefined);
      // No machine starts again here, and with it the client.
      application.forgetRelaunch();
      application.quit();
    });
  }
}
