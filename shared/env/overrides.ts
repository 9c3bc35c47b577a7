import type { EnvKey, EnvRecord } from "./record";

export type EnvValue = string | boolean | number | null;
export type EnvOverrides = Partial<Record<EnvKey, EnvValue>>;

/** Where the overrides of one process or page outlive it. */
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
  /** Null sets a key back to its default. */
  setEnvOverride(key: EnvKey, value: EnvValue): void;
  clearEnvOverrides(): void;
}

export function overridableEnv(defaults: EnvRecord, storage: OverrideStorage): OverridableEnv {
  const overrides = parseOverrides(storage);
  const env = {} as EnvRecord;
  for (const key of Object.keys(defaults) as EnvKey[]) {
    Object.defineProperty(env, key, { enumerable: true, get: () => overrides[key] ?? defaults[key] });
  }
  return {
    env,
    getEnvOverrides: () => overrides,
    setEnvOverride(key, value) {
      overrides[key] = value;
      storage.write(JSON.stringify(overrides));
    },
    clearEnvOverrides() {
      for (const key of Object.keys(overrides) as EnvKey[]) delete overrides[key];
      storage.remove();
    },
  };
}

/** Overrides that can't be read count as none: a broken file must not keep the client from starting. */
function parseOverrides(storage: OverrideStorage): EnvOverrides {
  try {
    const stored: unknown = JSON.parse(storage.read() ?? "{}");
    const isRecord = typeof stored === "object" && stored !== null && !Array.isArray(stored);
    return isRecord ? { ...stored } : {};
  } catch {
    return {};
  }
}
