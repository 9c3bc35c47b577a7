import { z } from "zod";
import type { ServiceContext } from "../../context";
import { lastingToken, readLastingToken } from "../../files/signatures";
import { isLoopbackHost } from "../../gateway/origins";

/** A tool that wants to use Korvel for people, as it describes itself. */
export type McpClient = z.output<typeof clientSchema>;

const LONGEST_ADDRESS = 500;

const clientSchema = z.object({
  client_name: z
    .string()
    .max(200)
    // Nothing that would turn the text around it, or begin a line.
    .transform((name) => name.replace(/[\p{C}\s]+/gu, " ").trim())
    .catch("")
    .transform((name) => name || "An AI tool"),
  /** Where its sign-ins may end. */
  redirect_uris: z.array(z.string().max(LONGEST_ADDRESS).refine(isRedirectUri)).min(1).max(5),
});

/** Anybody may register: people decide later. What a client says of itself is kept in its id, and nowhere here. */
export function registerClient({ store }: ServiceContext, description: unknown) {
  const { success, data: client } = clientSchema.safeParse(description);
  if (!success) return undefined;
  const text = Buffer.from(JSON.stringify(client)).toString("base64url");
  return { ...client, client_id: lastingToken(store, "mcp-client", text) };
}

export function findClient(service: ServiceContext, clientId: string): McpClient | undefined {
  const text = readLastingToken(service, "mcp-client", clientId);
  return text === undefined
    ? undefined
    : clientSchema.parse(JSON.parse(Buffer.from(text, "base64url").toString()));
}

/** A program on this machine listens on whichever port is free at that moment. */
export function mayReturnTo({ redirect_uris }: McpClient, address: string): boolean {
  return (
    isRedirectUri(address) && redirect_uris.some((known) => withoutOwnPort(known) === withoutOwnPort(address))
  );
}

/** Codes travel encrypted, or not at all: they stay on this machine. */
function isRedirectUri(address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, host, hash, username, password } = new URL(address);
  const isSafe = protocol === "https:" || (protocol === "http:" && isLoopbackHost(host));
  return isSafe && !hash && !username && !password;
}

function withoutOwnPort(address: string): string {
  const url = new URL(address);
  if (url.protocol === "http:") url.port = "";
  return url.href;
}
