import { readFileSync } from "node:fs";
import type { DriverFault } from "@/shared/local-service/desktop-control";

/** What the trial desk lets go wrong, read anew each time: it may change while the driver runs. */
export function readFault(file: string): DriverFault {
  try {
    return readFileSync(file, "utf8") as DriverFault;
  } catch {
    // Nobody has asked for one.
    return "none";
  }
}
