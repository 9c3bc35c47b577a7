/*
 * Opens an address with whatever program the system has for it, by way of the system's own opener.
 */
import { spawn } from "node:child_process";
import type { SystemInfo } from "../platform";

const OPENERS: Readonly<Record<SystemInfo["name"], readonly [string, ...string[]]>> = {
  macos: ["open"],
  windows: ["rundll32", "url.dll,FileProtocolHandler"],
  linux: ["xdg-open"],
};

/** Hands an address to the system, as one argument that no shell reads. */
export function openWithSystem(address: string, system: SystemInfo["name"]): Promise<void> {
  const [program, ...args] = OPENERS[system];
  return new Promise((resolve, reject) => {
    const failure = () => reject(new Error("No program on this machine opens this kind of address."));
    // An address that doesn't parse throws inside the promise, which rejects it before anything is
    // started.
    const opener = spawn(program, [...args, new URL(address).href], { stdio: "ignore" });
    opener.on("error", failure);
    // Resolves when the opener is done, not when the opened program closes.
    opener.on("exit", (code) => (code === 0 ? resolve() : failure()));
  });
}
