import { createDecoder, readVarString, readVarUint, readVarUint8Array } from "lib0/decoding";
import { messageYjsSyncStep1 } from "y-protocols/sync";

const SYNC_MESSAGE = 0;

/**
 * The state vector of the document that the service has, if the message tells it. It does before both sides are brought
 * together.
 */
export function readServiceState(message: ArrayBuffer): Uint8Array | undefined {
  const decoder = createDecoder(new Uint8Array(message));
  readVarString(decoder);
  const isState = readVarUint(decoder) === SYNC_MESSAGE && readVarUint(decoder) === messageYjsSyncStep1;
  return isState ? readVarUint8Array(decoder) : undefined;
}
