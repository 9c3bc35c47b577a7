import { createDecoder, readVarString, readVarUint, readVarUint8Array } from "lib0/decoding";
import { messageYjsSyncStep1 } from "y-protocols/sync";

const SYNC_MESSAGE = 0;

/**
 * What the service has of a document, as a state vector, when the message says so. It does before it brings both sides
 * together.
 */
export function readServiceState(message: ArrayBuffer): Uint8Array | undefined {
  const decoder = createDecoder(new Uint8Array(message));
  readVarString(decoder);
  const isState = readVarUint(decoder) === SYNC_MESSAGE && readVarUint(decoder) === messageYjsSyncStep1;
  return isState ? readVarUint8Array(decoder) : undefined;
}
