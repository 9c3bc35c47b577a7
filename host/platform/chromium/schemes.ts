/** The host's own address schemes. The browser asks for them at the loopback server, where they are served. */
export class Schemes {
  readonly handlers = new Map<string, (request: Request) => Promise<Response>>();
  readonly #pageOrigin: string;

  constructor(pageOrigin: string) {
    this.#pageOrigin = pageOrigin;
  }

  /** Answers a request for an address that came encoded in another one. */
  async answer(encoded: string, request: Request): Promise<Response> {
    const address = decodeURIComponent(encoded);
    const handler = this.handlers.get(new URL(address).protocol.slice(0, -1));
    if (!handler) return new Response(null, { status: 404 });
    const { headers, signal } = request;
    const response = await handler(new Request(address, { headers, signal }));
    const shared = new Headers(response.headers);
    shared.set("Access-Control-Allow-Origin", this.#pageOrigin);
    return new Response(response.body, {
      status: response.status,
      statusText: response.statusText,
      headers: shared,
    });
  }
}
