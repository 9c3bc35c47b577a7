import { mkdirSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { RecordingAccess } from "@/shared/local-service/desktop-control";

const CHECKER = "tcc-audio-capture-permission";

/** What the user lets the client record. The trial desk decides it, where a system would ask. */
export class GrantedPermissions {
  access: RecordingAccess = { audioCapture: "granted", microphone: "granted" };
  readonly #checker: string;

  constructor(userData: string) {
    this.#checker = join(userData, "programs", CHECKER);
  }

  /** The one program that the client ships: it prints what is decided by now. */
  resolveBundledExecutable = (name: string): string | undefined => {
    if (name !== CHECKER) return undefined;
    const { audioCapture, microphone } = this.access;
    mkdirSync(dirname(this.#checker), { recursive: true });
    const script = `#!/bin/sh\necho "audioCapture:${audioCapture},microphone:${microphone}"\n`;
    writeFileSync(this.#checker, script, { mode: 0o755 });
    return this.#checker;
  };
}
