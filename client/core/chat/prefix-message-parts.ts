import type { MessagePart } from "./message-part";

/** Puts a text, such as a link to what the message is about, before what somebody has written. */
export function prefixMessageParts(parts: readonly MessagePart[], prefix: string): MessagePart[] {
  const prefixed = parts.map((part) =>
    part.type === "text" ? { ...part, text: `${prefix} ${part.text}` } : part,
  );
  return parts.some(({ type }) => type === "text") ? prefixed : [...prefixed, { type: "text", text: prefix }];
}
