import { ServiceError } from "../contract/service-error";

/** Clients say how long a body is, and no more of it is read. One of unknown length could be endless. */
export function checkBodySize({ headers }: Request, mostMb: number): void {
  const isMeasured = !headers.has("transfer-encoding");
  if (isMeasured && Number(headers.get("content-length") ?? 0) <= mostMb * 1024 * 1024) return;
  throw new ServiceError(413, `This is too much at once: it can have at most ${mostMb} MB`);
}
