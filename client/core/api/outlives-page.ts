/** Browsers refuse a larger one: all such requests of a page together may take 64 KB. */
const LIMIT_BYTES = 16_384;

/** Whether the request that brings this body can go on when its page is closed. */
export function outlivesPage(body: object): boolean {
  return new Blob([JSON.stringify(body)]).size <= LIMIT_BYTES;
}
