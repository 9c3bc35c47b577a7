import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import { readFileSync } from "node:fs";
import { replaceFile } from "@/shared/files/replace-file";

const ALGORITHM = "aes-256-gcm";
const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/** Makes texts unreadable. `purpose` names what a text belongs to: for anything else it can't be read again. */
export interface KeyFileSecrets {
  isAvailable(): boolean;
  encrypt(text: string, purpose?: string): Buffer;
  /** Throws when the bytes were not encrypted here, or for another purpose. */
  decrypt(bytes: Uint8Array, purpose?: string): string;
}

/** Encrypts with a random key in a file that only this user can read, where no keychain serves. */
export function keyFileSecrets(path: string): KeyFileSecrets {
  let key: Buffer | undefined;
  const theKey = () => {
    key ??= readKey(path) ?? createKey(path);
    return key;
  };
  return {
    isAvailable() {
      try {
        theKey();
        return true;
      } catch {
        return false;
      }
    },
    encrypt(text, purpose = "") {
      const nonce = randomBytes(NONCE_BYTES);
      const cipher = createCipheriv(ALGORITHM, theKey(), nonce).setAAD(Buffer.from(purpose));
      const encrypted = Buffer.concat([cipher.update(text, "utf8"), cipher.final()]);
      return Buffer.concat([nonce, cipher.getAuthTag(), encrypted]);
    },
    decrypt(bytes, purpose = "") {
      const nonce = bytes.subarray(0, NONCE_BYTES);
      const tag = bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES);
      const decipher = createDecipheriv(ALGORITHM, theKey(), nonce, { authTagLength: TAG_BYTES });
      decipher.setAAD(Buffer.from(purpose)).setAuthTag(tag);
      const text = decipher.update(bytes.subarray(NONCE_BYTES + TAG_BYTES));
      return Buffer.concat([text, decipher.final()]).toString("utf8");
    },
  };
}

function readKey(path: string): Buffer | undefined {
  try {
    const key = readFileSync(path);
    // A disk that was full when the key was made left a piece of it: nothing was ever encrypted with that.
    return key.length === KEY_BYTES ? key : undefined;
  } catch (error) {
    // Any other failure must not lead to a new key: that would lose everything encrypted with this one.
    if ((error as NodeJS.ErrnoException).code === "ENOENT") return undefined;
    throw error;
  }
}

function createKey(path: string): Buffer {
  const key = randomBytes(KEY_BYTES);
  replaceFile(path, key);
  return key;
}
