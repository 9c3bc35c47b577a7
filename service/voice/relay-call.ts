/*
 * Passes a page's offer on to the realtime voice service, together with the session it should
 * hold, and returns the answer's session description. Whatever goes wrong on the way comes out as
 * a ServiceError with a status of its own: 503 if there was no answer, 429 if the service is busy,
 * 502 for the rest.
 */
import { VOICE_TOOLS } from "@/shared/voice/voice-tools";
import { ServiceError } from "../contract/service-error";

const PROVIDER = "https://api.openai.com";
const PATIENCE_MS = 15_000;

const SESSION = {
  type: "realtime",
  model: "gpt-realtime",
  instructions:
    "You are the voice of Korvel, an assistant that works in a chat beside a shared document, the canvas. You don't do " +
    "the work yourself: send what the user wants into the chat, and read the chat's state or the canvas when asked " +
    "about them. Say what you learned in one or two short sentences, in the user's language.",
  audio: { input: { transcription: { model: "gpt-4o-mini-transcribe" } } },
  tools: Object.values(VOICE_TOOLS).map((tool) => ({ type: "function", ...tool })),
};

interface RelayedCall {
  readonly key: string;
  readonly offer: string;
  readonly address?: string;
}

/** Has the realtime voice service answer a page's offer, so that the page never holds its key. */
export async function relayCall({ key, offer, address = PROVIDER }: RelayedCall): Promise<string> {
  // No content type is set by hand below, since fetch has to add the form's boundary to it.
  const body = new FormData();
  body.set("sdp", offer);
  body.set("session", JSON.stringify(SESSION));
  const answer = await fetch(`${address}/v1/realtime/calls`, {
    method: "POST",
    headers: { authorization: `Bearer ${key}` },
    body,
    // A redirect would take the key elsewhere.
    redirect: "manual",
    signal: AbortSignal.timeout(PATIENCE_MS),
  }).catch(() => {
    throw new ServiceError(503, "The voice service can't be reached.");
  });
  // The time limit covers the body too. If reading it fails, the empty text isn't taken for a
  // description and the call ends in the 502 below.
  const sdp = await answer.text().catch(() => "");
  // A description begins with its version line, so a successful answer with any other text is
  // refused as well.
  if (answer.ok && sdp.startsWith("v=0")) return sdp;
  if (answer.status === 429) {
    const retryAfter = answer.headers.get("retry-after") ?? undefined;
    throw new ServiceError(429, "The voice service is busy. Try again in a moment.", { retryAfter });
  }
  throw new ServiceError(502, `The voice service refused the call (${answer.status}).`);
}
