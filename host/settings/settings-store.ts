import type { Log } from "@/host/logging/log";
import type { Secrets } from "@/host/platform/platform";
import { plainValue } from "@/shared/errors/plain-value";
import { type SecretKey, type SecretValues, type SettingKey, type SettingValue, settingKeys } from "./keys";
import { openSettingsFile } from "./settings-file";

/** What the host remembers across runs. Every write is in the file before the call returns. */
export interface SettingsStore {
  /** The stored value, else the one that the table of keys gives. */
  getSetting<K extends SettingKey>(key: K): SettingValue<K>;
  setSetting<K extends SettingKey>(key: K, value: SettingValue<K>): void;
  deleteSetting(key: SettingKey): void;
  /** Null when nothing is stored or it can't be read any more. */
  getEncryptedStoreValue<K extends SecretKey>(key: K): SecretValues[K] | null;
  /** Throws when the value can't be encrypted or written. */
  setEncryptedStoreValue<K extends SecretKey>(key: K, value: SecretValues[K]): void;
  deleteEncryptedStoreValue(key: SecretKey): void;
}

export interface SettingsStoreOptions {
  readonly file: string;
  readonly secrets: Secrets;
  readonly log: Log;
  /** Takes failures of a known kind, such as a full disk, off the store's hands. */
  readonly handleProcessFailure?: (label: string, failure: unknown) => boolean;
}

export function openSettingsStore(options: SettingsStoreOptions): SettingsStore {
  const { secrets, log, handleProcessFailure = () => false } = options;
  const file = openSettingsFile(options.file, log);

  return {
    getSetting<K extends SettingKey>(key: K) {
      return (file.get(key) ?? settingKeys[key].initial) as SettingValue<K>;
    },
    setSetting: (key, value) => file.set(key, value),
    deleteSetting: (key) => file.delete(key),

    getEncryptedStoreValue<K extends SecretKey>(key: K) {
      const storageKey = storageKeyOf(key);
      log.debug("Getting encrypted store value", { key, storageKey });
      const stored = file.get(storageKey);
      if (stored === undefined) {
        log.debug("Encrypted store value not found", { key });
        return null;
      }
      try {
        const value: SecretValues[K] = JSON.parse(secrets.decrypt(Buffer.from(String(stored), "base64")));
        log.debug("Store encrypted value retrieved successfully", { key, hasValue: value !== null });
        return value;
      } catch (error) {
        log.error("Failed to decrypt store value, returning null", {
          key,
          // Not the failure itself: the message of a failed parse quotes the text, which is the secret.
          error: error instanceof SyntaxError ? "The decrypted value is not JSON" : plainValue(error),
          isEncryptionAvailable: secrets.isAvailable(),
          recommendation: "Value may be corrupted or encrypted with different key",
        });
        return null;
      }
    },

    setEncryptedStoreValue(key, value) {
      try {
        const encrypted = Buffer.from(secrets.encrypt(JSON.stringify(value))).toString("base64");
        const storageKey = storageKeyOf(key);
        log.debug("Setting encrypted store value", { key, storageKey });
        file.set(storageKey, encrypted);
        log.debug("Store encrypted value set successfully", { key, encryptedValueLength: encrypted.length });
      } catch (error) {
        if (!handleProcessFailure(`setStoreEncryptedValue:${key}`, error)) {
          const isEncryptionAvailable = secrets.isAvailable();
          log.error("Failed to set encrypted store value", { key, error, isEncryptionAvailable });
        }
        throw error;
      }
    },
    deleteEncryptedStoreValue: (key) => file.delete(storageKeyOf(key)),
  };
}

/** The prefix keeps encrypted values apart from plain settings of the same name. */
function storageKeyOf(key: SecretKey): string {
  return `encrypted:${key}`;
}
