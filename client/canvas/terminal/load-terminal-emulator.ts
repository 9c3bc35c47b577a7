import type { Terminal } from "@xterm/xterm";
import scriptAddress from "@xterm/xterm/lib/xterm.js?url";

type TerminalClass = typeof Terminal;

let loading: Promise<TerminalClass> | undefined;

/**
 * The terminal emulator, which is loaded when a terminal first shows. It comes as a script of its own: unlike a module
 * that failed to load, a script can be asked for again.
 */
export function loadTerminalEmulator(): Promise<TerminalClass> {
  loading ??= load().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}

async function load(): Promise<TerminalClass> {
  const present = findTerminalClass();
  if (present) return present;
  await loadScript(new URL(scriptAddress, import.meta.url).href);
  const loaded = findTerminalClass();
  if (!loaded) throw new Error("The terminal's script has loaded, but there is no terminal class in it");
  return loaded;
}

function findTerminalClass(): TerminalClass | undefined {
  return (globalThis as { Terminal?: TerminalClass }).Terminal;
}

function loadScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement("script");
    script.src = address;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new Error(`Failed to load ${address}`));
    };
    document.head.append(script);
  });
}
