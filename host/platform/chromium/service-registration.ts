import {
  DESKTOP_REGISTRATION_PATH,
  type DesktopRegistration,
} from "@/shared/local-service/desktop-registration";

const RETRY_MS = 2000;
/** A service that came back with new data has forgotten this client. */
const RENEWAL_MS = 30_000;

/** Keeps the local service told of this client, whenever either of them starts. Returns what ends it. */
export function registerWithService(service: string, registration: DesktopRegistration): () => void {
  let timer: NodeJS.Timeout;
  async function register() {
    const isKnown = await post(new URL(DESKTOP_REGISTRATION_PATH, service), registration);
    timer = setTimeout(register, isKnown ? RENEWAL_MS : RETRY_MS).unref();
  }
  timer = setTimeout(register).unref();
  return () => clearTimeout(timer);
}

async function post(address: URL, body: object): Promise<boolean> {
  try {
    const answer = await fetch(address, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify(body),
    });
    return answer.ok;
  } catch {
    return false;
  }
}
