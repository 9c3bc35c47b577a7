import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { AccessDecision, ControlAccess, RecordingAccess } from "@/shared/local-service/desktop-control";

const CHECKER = "tcc-audio-capture-permission";

type Access = RecordingAccess & ControlAccess;

const FIRST_ACCESS: Access = {
  audioCapture: "granted",
  microphone: "granted",
  accessibility: "unknown",
  screen: "unknown",
};

/** What the user lets the client record, see and do. The trial desk decides it, where a system would ask. */
export class GrantedPermissions {
  access: Access;
  readonly #checker: string;
  readonly #file: string;

  constructor(userData: string) {
    this.#checker = join(userData, "programs", CHECKER);
    this.#file = join(userData, "programs", "access.json");
    this.access = { ...FIRST_ACCESS, ...readAccess(this.#file) };
  }

  /** A system keeps it when programs end: some of it takes effect only then. */
  decide(to: keyof Access, decision: AccessDecision): void {
    this.access = { ...this.access, [to]: decision };
    mkdirSync(dirname(this.#file), { recursive: true });
    writeFileSync(this.#file, JSON.stringify(this.access));
  }

  /** A program that the client ships: it prints what is decided by now. */
  resolveBundledExecutable = (name: string): string | undefined => {
    if (name !== CHECKER) return undefined;
    const { audioCapture, microphone } = this.access;
    mkdirSync(dirname(this.#checker), { recursive: true });
    const script = `#!/bin/sh\necho "audioCapture:${audioCapture},microphone:${microphone}"\n`;
    writeFileSync(this.#checker, script, { mode: 0o755 });
    return this.#checker;
  };
}

function readAccess(file: string): Partial<Access> {
  try {
    return JSON.parse(readFileSync(file, "utf8"));
  } catch {
    // Nothing was decided yet.
    return {};
  }
}
