export const FILE_SCHEME = "korvel-file";

/** The id in an address such as "korvel-file://file/file_1"; undefined when it is none. */
export function fileIdOf(address: string): string | undefined {
  if (!URL.canParse(address)) return undefined;
  const url = new URL(address);
  if (url.protocol !== `${FILE_SCHEME}:` || url.host !== "file") return undefined;
  const parts = url.pathname.split("/").filter(Boolean);
  const id = parts.length === 1 ? decode(parts[0] ?? "") : undefined;
  return id && !/[/\\]/.test(id) ? id : undefined;
}

function decode(part: string): string | undefined {
  try {
    return decodeURIComponent(part);
  } catch {
    return undefined;
  }
}

/** Where a hosted service keeps files: its own domains and its object storage. */
const FILE_DOMAINS = ["korvel.example", "korvel-dev.example", "korvel-storage.example"];

/** Whether the host fetches file bytes from there. A service on this machine serves them itself, from another port. */
export function isFileSource(address: string, serviceAddress: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  const service = new URL(serviceAddress);
  if (hostname === service.hostname && protocol === service.protocol) return true;
  return (
    protocol === "https:" &&
    FILE_DOMAINS.some((domain) => hostname === domain || hostname.endsWith(`.${domain}`))
  );
}
