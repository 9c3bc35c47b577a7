import { z } from "zod";
import type { SpeechAccessGrant } from "@/api/types";
import { ServiceError } from "../contract/service-error";

type SpeechAddresses = Pick<SpeechAccessGrant, "base_url" | "eu_base_url">;

const PROVIDER: SpeechAddresses = {
  base_url: "https://api.deepgram.com",
  eu_base_url: "https://api.eu.deepgram.com",
};

/** The client tries again by itself, each time with a new grant. */
const PATIENCE_MS = 8000;

/** What the provider answers when trying again may help. */
const PASSING: readonly number[] = [408, 429, 500, 502, 503];

const grantAnswer = z.object({ access_token: z.string().min(1) });

interface GrantWish {
  readonly key: string;
  readonly isInEu: boolean;
  readonly addresses?: SpeechAddresses;
}

/** Asks the speech-to-text provider for an access that ends by itself, so that its key never leaves the service. */
export async function askProviderForGrant({
  key,
  isInEu,
  addresses = PROVIDER,
}: GrantWish): Promise<SpeechAccessGrant> {
  const answer = await fetch(`${isInEu ? addresses.eu_base_url : addresses.base_url}/v1/auth/grant`, {
    method: "POST",
    headers: { authorization: `Token ${key}` },
    // A redirect would take the key elsewhere.
    redirect: "manual",
    signal: AbortSignal.timeout(PATIENCE_MS),
  }).catch(() => {
    throw new ServiceError(503, "The speech-to-text service can't be reached.");
  });
  if (!answer.ok) {
    await answer.body?.cancel();
    if (!PASSING.includes(answer.status)) {
      throw new ServiceError(403, `The speech-to-text service refused Korvel's key (${answer.status}).`);
    }
    throw new ServiceError(answer.status, "The speech-to-text service is busy. Try again in a moment.", {
      retryAfter: answer.headers.get("retry-after") ?? undefined,
    });
  }
  const grant = grantAnswer.safeParse(await answer.json().catch(() => null));
  if (!grant.success) throw new ServiceError(502, "The speech-to-text service gave no access.");
  return { ...grant.data, ...addresses };
}
