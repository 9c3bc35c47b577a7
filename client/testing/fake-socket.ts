import { vi } from "vitest";

/** Stands in for the page's sockets in tests: each that is opened can be made to say or end anything. */
export class FakeSocket {
  static readonly OPEN = 1;
  static opened: FakeSocket[] = [];
  static get last(): FakeSocket {
    const socket = FakeSocket.opened.at(-1);
    if (!socket) throw new Error("No socket was opened");
    return socket;
  }

  readonly sent: unknown[] = [];
  readyState = FakeSocket.OPEN;
  onmessage?: (event: { data: unknown }) => void;
  onclose?: (event: { code: number }) => void;

  readonly address: string;

  constructor(address: string) {
    this.address = address;
    FakeSocket.opened.push(this);
  }
  send(text: string) {
    this.sent.push(JSON.parse(text));
  }
  close(code = 1005) {
    this.readyState = 3;
    this.onclose?.({ code });
  }
  say(data: unknown) {
    this.onmessage?.({ data: typeof data === "object" ? JSON.stringify(data) : data });
  }
}

export function useFakeSockets() {
  FakeSocket.opened = [];
  vi.stubGlobal("WebSocket", FakeSocket);
}
