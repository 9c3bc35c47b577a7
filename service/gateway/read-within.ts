/** A request's text, or undefined when it is longer than allowed. Senders needn't say how much comes: it is counted. */
export async function readWithin({ body }: Request, mostBytes: number): Promise<string | undefined> {
  const pieces: Uint8Array[] = [];
  let size = 0;
  const reader = body?.getReader();
  for (let read = await reader?.read(); read && !read.done; read = await reader?.read()) {
    size += read.value.byteLength;
    if (size > mostBytes) {
      await reader?.cancel();
      return undefined;
    }
    pieces.push(read.value);
  }
  return Buffer.concat(pieces).toString();
}
