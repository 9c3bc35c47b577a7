import { createDecoder, readVarString, readVarUint, readVarUint8Array } from "lib0/decoding";
import { messageYjsSyncStep1 } from "y-protocols/sync";
import type { Doc } from "yjs";
import { hasOrigin, originOf } from "@/shared/collaboration/document-origin";

const SYNC_MESSAGE = 0;

/**
 * Whether the service, about to bring both sides together, has another document under this name than the one that
 * this window remembers.
 */
export function isOtherDocument(document: Doc, message: ArrayBuffer): boolean {
  const decoder = createDecoder(new Uint8Array(message));
  readVarString(decoder);
  if (readVarUint(decoder) !== SYNC_MESSAGE || readVarUint(decoder) !== messageYjsSyncStep1) return false;
  return !hasOrigin(readVarUint8Array(decoder), originOf(document));
}
