import type { ShellApplication } from "../shell/shell-application";
import type { ChromiumPower } from "./machine";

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
  let isAsked = false;
  for (const signal of ["SIGINT", "SIGTERM"] as const) {
    process.on(signal, () => {
      if (isAsked) process.exit(1);
      isAsked = true;
      // As when the machine shuts down: the client must not go on in the background.
      power.emit("shutdown", undefined);
      application.quit();
    });
  }
}
