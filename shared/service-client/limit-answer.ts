/** The same answer, which fails once it grows longer than it may be. */
export function limitAnswer(response: Response, maxBytes: number, error: Error): Response {
  if (!response.body) return response;
  let length = 0;
  const limit = new TransformStream<Uint8Array, Uint8Array>({
    transform(piece, controller) {
      length += piece.length;
      if (length > maxBytes) controller.error(error);
      else controller.enqueue(piece);
    },
  });
  const { status, statusText, headers } = response;
  return new Response(response.body.pipeThrough(limit), { status, statusText, headers: [...headers] });
}
