import { writeVarUint } from "lib0/encoding";
import { decodeUpdate, diffUpdate, encodeStateVectorFromUpdate, UpdateEncoderV1 } from "yjs";

/** A document takes in so many in a few milliseconds. */
const MOST_TOGETHER = 500;

/** Cuts a document's state into updates that make the same document one after the other. */
export function stateInPieces(state: Uint8Array): Uint8Array[] {
  const { structs } = decodeUpdate(state);
  const pieces: Uint8Array[] = [];
  for (let start = 0; start < structs.length; ) {
    const first = structs[start];
    if (!first) break;
    const most = structs.slice(start, start + MOST_TOGETHER);
    const others = most.findIndex(({ id }) => id.client !== first.id.client);
    const together = others < 0 ? most : most.slice(0, others);
    const encoder = new UpdateEncoderV1();
    writeVarUint(encoder.restEncoder, 1);
    writeVarUint(encoder.restEncoder, together.length);
    encoder.writeClient(first.id.client);
    writeVarUint(encoder.restEncoder, first.id.clock);
    for (const struct of together) struct.write(encoder, 0);
    // What is deleted comes last.
    writeVarUint(encoder.restEncoder, 0);
    pieces.push(encoder.toUint8Array());
    start += together.length;
  }
  return [...pieces, diffUpdate(state, encodeStateVectorFromUpdate(state))];
}
