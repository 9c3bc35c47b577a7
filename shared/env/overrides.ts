import { parseRecord } from "@/shared/plain-values";
import type { EnvKey, EnvRecord } from "./record";

export type EnvValue = string | boolean | number | null;
export type EnvOverrides = Partial<Record<EnvKey, EnvValue>>;

/** The storage in which the overrides of a process or page outlive it. */
export interface OverrideStorage {
  read(): string | null;
  write(text: string): void;
  remove(): void;
}

export interface OverridableEnv {
  /** Reading a key gives its override, else its default; a change counts for every later read. */
  env: Readonly<EnvRecord>;
  /** The live object, not a copy. */
  getEnvOverrides(): EnvOverrides;
  /** Null sets a key back to its default. What is no address doesn't take the place of one. */
  setEnvOverride(key: EnvKey, value: EnvValue): void;
  clearEnvOverrides(): void;
}

export function overridableEnv(defaults: EnvRecord, storage: OverrideStorage): OverridableEnv {
  const overrides = parseOverrides(storage);
  const env = {} as EnvRecord;
  for (const key of Object.keys(defaults) as EnvKey[]) {
    if (!isUsable(key, overrides[key])) delete overrides[key];
    Object.defineProperty(env, key, { enumerable: true, get: () => overrides[key] ?? defaults[key] });
  }
  return {
    env,
    getEnvOverrides: () => overrides,
    setEnvOverride(key, value) {
      if (!isUsable(key, value)) return;
      overrides[key] = value;
      storage.write(JSON.stringify(overrides));
    },
    clearEnvOverrides() {
      for (const key of Object.keys(overrides) as EnvKey[]) delete overrides[key];
      storage.remove();
    },
  };

  /** A client that couldn't read its own addresses wouldn't start, and nobody could set them right. */
  function isUsable(key: EnvKey, value: EnvValue | undefined): boolean {
    const usual = defaults[key];
    // What is empty unless somebody sets it is an address too.
    const isForAddress = usual === "" || isAddress(usual);
    return value == null || value === usual || !isForAddress || isAddress(value);
  }
}

/** Whether requests can be sent to this address. */
export function isAddress(value: unknown): boolean {
  return typeof value === "string" && /^(https?|wss?):\/\//i.test(value) && URL.canParse(value);
}

/** Overrides that can't be read count as none: a broken file must not keep the client from starting. */
function parseOverrides(storage: OverrideStorage): EnvOverrides {
  try {
    return parseRecord(storage.read() ?? "") ?? {};
  } catch {
    return {};
  }
}
