import { appBridge } from "@/client/core/bridge/app-bridge";

/**
 * The active account's access token, undefined until the host has told it. It lives in memory only, never in storage,
 * a log or an address. In a browser there is none: the session cookie signs requests in.
 */
let accessToken: string | null | undefined;

appBridge.on("access-token-changed", (changed) => {
  accessToken = changed;
});

export async function getAccessToken(): Promise<string | null> {
  if (accessToken === undefined) {
    const answer = await appBridge.invoke("get-access-token");
    // A change heard meanwhile is newer than this answer.
    if (accessToken === undefined) accessToken = answer ?? null;
  }
  return accessToken;
}

/** What a socket, which can't carry headers, offers the service as its subprotocol; null where a cookie speaks. */
export function getSocketCredential(): string | null {
  return accessToken ?? null;
}
