/** The messages between a page's bridge and the host, each sent as one text. */
export type PageToHost =
  | { kind: "request"; id: string; channel: string; payload?: unknown }
  | { kind: "message"; channel: string; payload?: unknown };

export type HostToPage =
  /** The payload's large bytes are fetched: `held` has their addresses by the members that they belong to. */
  | { kind: "answer"; id: string; payload?: unknown; held?: Record<string, string> }
  | { kind: "failure"; id: string; name: string; message: string }
  | { kind: "message"; channel: string; payload?: unknown };

/** JSON has no bytes: they travel as base64 in an object with this one member. */
const BYTES = "$bytes";

/** `btoa` takes a text of one character a byte, and a call takes only so many arguments. */
const BYTES_PER_CALL = 0x8000;

export function encodeMessage(message: PageToHost | HostToPage): string {
  return JSON.stringify(message, function (this: Record<string, unknown>, key, value) {
    // A buffer has turned itself into a list of numbers by now, so look at what it was.
    const original = this[key];
    return original instanceof Uint8Array ? { [BYTES]: toBase64(original) } : value;
  });
}

export function decodeMessage<M extends PageToHost | HostToPage>(text: string): M {
  if (!text.includes(BYTES)) return JSON.parse(text);
  return JSON.parse(text, (_key, value) => {
    const bytes: unknown = value?.[BYTES];
    return typeof bytes === "string" && Object.keys(value).length === 1 ? fromBase64(bytes) : value;
  });
}

function toBase64(bytes: Uint8Array): string {
  // The host sends whole archives. It has a way that takes a thirtieth of the time.
  if ("Buffer" in globalThis) {
    return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString("base64");
  }
  let text = "";
  for (let start = 0; start < bytes.length; start += BYTES_PER_CALL) {
    text += String.fromCharCode(...bytes.subarray(start, start + BYTES_PER_CALL));
  }
  return btoa(text);
}

function fromBase64(text: string): Uint8Array {
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  for (let index = 0; index < bytes.length; index += 1) bytes[index] = binary.charCodeAt(index);
  return bytes;
}
