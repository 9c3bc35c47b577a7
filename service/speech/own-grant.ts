import type { IncomingMessage } from "node:http";
import type { SpeechAccessGrant } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { readSignedToken, signedToken } from "../files/signatures";

/** Each recording and each live connection asks for a grant of its own. */
const GRANT_MS = MINUTE_MS;

/** Lets somebody's client speak to the service's own listener for a moment. */
export function grantOwnListener(service: ServiceContext, personId: string): SpeechAccessGrant {
  return {
    access_token: signedToken(service, "listen", personId, GRANT_MS),
    base_url: service.contentAddress,
    eu_base_url: service.contentAddress,
  };
}

/** Whose client it is; nobody's without a grant. */
export function speakerOf(service: ServiceContext, { headers }: IncomingMessage): string | undefined {
  const accessToken = /^Bearer (\S+)$/i.exec(headers.authorization ?? "")?.[1];
  return accessToken && readSignedToken(service, "listen", accessToken);
}
