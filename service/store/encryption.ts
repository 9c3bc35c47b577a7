import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { OWNER_ONLY } from "./store";

const ALGORITHM = "aes-256-gcm";
const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

interface Ground {
  readonly dataFolder: string;
}

/** Makes a text unreadable in the records. `purpose` names what it belongs to: elsewhere it can't be read again. */
export function encrypt({ dataFolder }: Ground, text: string, purpose: string): string {
  const nonce = randomBytes(NONCE_BYTES);
  const cipher = createCipheriv(ALGORITHM, readKey(dataFolder), nonce).setAAD(Buffer.from(purpose));
  const bytes = Buffer.concat([cipher.update(text, "utf8"), cipher.final()]);
  return Buffer.concat([nonce, cipher.getAuthTag(), bytes]).toString("base64");
}

export function decrypt({ dataFolder }: Ground, encrypted: string, purpose: string): string {
  const all = Buffer.from(encrypted, "base64");
  const tagEnd = NONCE_BYTES + TAG_BYTES;
  const decipher = createDecipheriv(ALGORITHM, readKey(dataFolder), all.subarray(0, NONCE_BYTES), {
    authTagLength: TAG_BYTES,
  });
  decipher.setAAD(Buffer.from(purpose)).setAuthTag(all.subarray(NONCE_BYTES, tagEnd));
  return Buffer.concat([decipher.update(all.subarray(tagEnd)), decipher.final()]).toString("utf8");
}

/** The key lies beside the records and not among them: a copy of the records alone tells nothing. */
function readKey(dataFolder: string): Buffer {
  const path = join(dataFolder, "encryption.key");
  try {
    writeFileSync(path, randomBytes(KEY_BYTES), { flag: "wx", mode: OWNER_ONLY.file });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "EEXIST") throw error;
  }
  return readFileSync(path);
}
