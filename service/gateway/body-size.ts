import { ServiceError } from "../contract/service-error";

/** Clients say how long a body is, and no more of it is read. One of unknown length could be endless. */
export function checkBodySize({ headers }: Request, mostMb: number): void {
  const isMeasured = !headers.has("transfer-encoding");
  if (isMeasured && Number(headers.get("content-length") ?? 0) <= mostMb * 1024 * 1024) return;
  throw new ServiceError(413, `This is too much at once: it can have at most ${mostMb} MB`);
}

/** Texts are read at once, however long they are. As many small values as fit into a body would hold up everybody. */
export function checkBodyParts(body: string, mostParts: number): void {
  if (body.length <= mostParts) return;
  let parts = 0;
  for (let place = 0; place < body.length; place++) {
    const sign = body[place];
    if (sign === '"') place = endOfText(body, place);
    else if ((sign === "," || sign === "[" || sign === "{") && ++parts > mostParts) {
      throw new ServiceError(413, "This is too much at once: it has too many parts");
    }
  }
}

function endOfText(body: string, start: number): number {
  for (let end = body.indexOf('"', start + 1); end > 0; end = body.indexOf('"', end + 1)) {
    let before = end;
    while (body[before - 1] === "\\") before--;
    const isEscaped = (end - before) % 2 === 1;
    if (!isEscaped) return end;
  }
  return body.length;
}
