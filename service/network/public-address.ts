import ipaddr from "ipaddr.js";

/** Whether an address lies in the Internet: neither on this machine, nor in a private network or a reserved range. */
export function isPublicAddress(text: string): boolean {
  if (!ipaddr.isValid(text)) return false;
  const address = ipaddr.process(text);
  if (address.kind() === "ipv4") return address.range() === "unicast";
  const range = address.range();
  // Networks without IPv4 reach its addresses through others, which hold them. Where one of a network's own making
  // holds them can't be told.
  const bytes = address.toByteArray();
  const isWellKnown = bytes.slice(4, 12).every((byte) => byte === 0);
  if (range === "rfc6052") return isWellKnown && isPublicAddress(bytes.slice(12).join("."));
  if (range === "6to4") return isPublicAddress(bytes.slice(2, 6).join("."));
  return range === "unicast";
}
