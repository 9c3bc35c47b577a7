/** What a client without cookies shows with its request. */
export function bearerToken(headers: Headers): string | undefined {
  return headers.get("authorization")?.match(/^Bearer (.+)$/i)?.[1];
}
