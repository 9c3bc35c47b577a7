import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { DriverFault } from "@/shared/local-service/desktop-control";

const DRIVER = "cua-driver";
const SOURCE = "host/computer-use/driver/drawn-desktop/main.ts";

/** The program that works the desktop: here a drawn one. The trial desk lets it fail. */
export class DesktopDriver {
  readonly #applicationFolder: string;
  /** The drawn desktop lies in it, and what the driver is told. */
  readonly #folder: string;
  #fault: DriverFault = "none";

  constructor({ applicationFolder, userData }: { applicationFolder: string; userData: string }) {
    this.#applicationFolder = applicationFolder;
    this.#folder = join(userData, "programs", "desktop");
  }

  get fault(): DriverFault {
    return this.#fault;
  }

  /** Holds for the running driver too. */
  breakBy(fault: DriverFault): void {
    this.#fault = fault;
    mkdirSync(this.#folder, { recursive: true });
    writeFileSync(join(this.#folder, "fault"), fault);
  }

  resolveBundledExecutable = (name: string): string | undefined => {
    if (name !== DRIVER) return undefined;
    // Also without the fault that an earlier run was left with.
    this.breakBy(this.#fault);
    const program = join(this.#folder, DRIVER);
    const start = [process.execPath, "--import", "tsx", SOURCE, this.#folder].map(quote).join(" ");
    const script = `#!/bin/sh\ncd ${quote(this.#applicationFolder)} && exec ${start}\n`;
    writeFileSync(program, script, { mode: 0o755 });
    return program;
  };
}

function quote(argument: string): string {
  return `'${argument.replaceAll("'", `'\\''`)}'`;
}
