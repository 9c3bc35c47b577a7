import { USUAL_BODY_MB } from "../contract/contract";
import { ServiceError } from "../contract/service-error";

/** Clients say how long a body is, and no more of it is read. One of unknown length could be endless. */
export function checkBodySize({ headers }: Request, mostMb: number): void {
  const isMeasured = !headers.has("transfer-encoding");
  if (isMeasured && Number(headers.get("content-length") ?? 0) <= mostMb * 1024 * 1024) return;
  throw new ServiceError(413, `This is too much at once: it can have at most ${mostMb} MB`);
}

/** Commas of long texts are among them. */
const MOST_PARTS = 200_000;

/** A body that may be larger than usual is so by its texts: as many small values as fit in would hold up everybody. */
export function checkBodyParts(text: string): void {
  if (text.length <= USUAL_BODY_MB * 1024 * 1024) return;
  let parts = 0;
  for (const _ of text.matchAll(/[[{,]/g)) {
    if (++parts > MOST_PARTS) throw new ServiceError(413, "This is too much at once: it has too many parts");
  }
}
