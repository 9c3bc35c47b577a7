import type { GlobalShortcuts, SystemInfo } from "../platform";
import { acceleratorId } from "./accelerators";

/** The table of global shortcuts. Something else has to notice the keys and call `press`. */
export class ShellShortcuts implements GlobalShortcuts {
  /** Accelerators that another program holds. */
  readonly taken = new Set<string>();
  readonly #registered = new Map<string, { accelerator: string; run: () => void }>();
  readonly #system: SystemInfo["name"];

  constructor(system: SystemInfo["name"]) {
    this.#system = system;
  }

  register(accelerator: string, run: () => void): boolean {
    const id = this.#idOf(accelerator);
    if (!id) throw new Error(`"${accelerator}" is not a keyboard shortcut.`);
    if (this.#registered.has(id) || this.taken.has(accelerator)) return false;
    this.#registered.set(id, { accelerator, run });
    return true;
  }

  unregister(accelerator: string): void {
    this.#registered.delete(this.#idOf(accelerator) ?? "");
  }

  isRegistered(accelerator: string): boolean {
    return this.#registered.has(this.#idOf(accelerator) ?? "");
  }

  all(): readonly string[] {
    return [...this.#registered.values()].map((entry) => entry.accelerator);
  }

  /** True when the keys were a registered shortcut. */
  press(accelerator: string): boolean {
    const entry = this.#registered.get(this.#idOf(accelerator) ?? "");
    entry?.run();
    return entry !== undefined;
  }

  #idOf(accelerator: string): string | undefined {
    return acceleratorId(accelerator, this.#system);
  }
}
