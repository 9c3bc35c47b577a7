import { join } from "node:path";
import { type KeyFileSecrets, keyFileSecrets } from "@/shared/secrets/key-file-secrets";

interface Ground {
  readonly dataFolder: string;
}

/** Makes a text unreadable in the records. `purpose` names what it belongs to: elsewhere it can't be read again. */
export function encrypt(ground: Ground, text: string, purpose: string): string {
  return secretsOf(ground).encrypt(text, purpose).toString("base64");
}

export function decrypt(ground: Ground, encrypted: string, purpose: string): string {
  return secretsOf(ground).decrypt(Buffer.from(encrypted, "base64"), purpose);
}

/** The key lies beside the records and not among them: a copy of the records alone tells nothing. */
function secretsOf({ dataFolder }: Ground): KeyFileSecrets {
  return keyFileSecrets(join(dataFolder, "encryption.key"));
}
