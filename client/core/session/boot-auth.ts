import { getAccessToken } from "@/client/core/api/credentials";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** The S256 challenge of the next sign-in from this window. The host holds its verifier. */
let codeChallenge = "";

appBridge.on("code-challenge-updated", (challenge) => {
  codeChallenge = challenge;
});

export function getCodeChallenge(): string {
  return codeChallenge;
}

/** What a window needs to know about signing in before it first draws. In a browser that is nothing. */
export async function bootAuth({ initCodeChallenge = false } = {}): Promise<void> {
  await Promise.all([getAccessToken(), initCodeChallenge && loadCodeChallenge()]);
}

async function loadCodeChallenge(): Promise<void> {
  const challenge = await appBridge.invoke("get-code-challenge");
  // One heard meanwhile is newer.
  codeChallenge ||= challenge ?? "";
}
