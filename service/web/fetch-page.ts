/*
 * Fetches a web page for an assistant and hands back its raw bytes with type and charset.
 * fetchPage follows redirects itself, so that each new address passes readAddress and the reach
 * check in fetchOnce before it is asked. The first answer that leads nowhere else goes to
 * readPage, which takes the headers apart and lets readBody collect the bytes. Time or size
 * running out there gives a shortened page, whereas the caller's abort always ends in an error.
 */
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { checkedFetch, closedReason } from "../network/checked-fetch";
import { type ReachedFrom, reachOf } from "../network/reach";

/**
 * Five redirects make six requests at most, as the first address counts as step 0.
 */
const MAX_REDIRECTS = 5;
const TIMEOUT_MS = 30_000;
/**
 * 8 MiB, or 8,388,608 bytes. The piece that reaches the limit is kept whole, so a page can be
 * somewhat longer.
 */
const MAX_BYTES = 8 * 2 ** 20;

export interface FetchedPage {
  /** Where the last redirect led. */
  readonly url: URL;
  readonly status: number;
  /** Such as "text/html". */
  readonly contentType: string;
  readonly charset: string | undefined;
  readonly bytes: Buffer;
  /**
   * Whether reading was stopped by the size or the time limit; the bytes are then only the
   * beginning.
   */
  readonly isCut: boolean;
}

/** Reads an address for a person's assistant. Wherever it is sent on to, the rules are asked again. */
export async function fetchPage(
  service: ServiceContext,
  from: ReachedFrom,
  address: string,
  signal: AbortSignal,
): Promise<FetchedPage> {
  let url = readAddress(address);
  for (let step = 0; step <= MAX_REDIRECTS; step++) {
    const response = await fetchOnce(service, from, url, signal);
    // A 3xx answer without a location is read as a page like any other.
    const location = response.status >= 300 && response.status < 400 && response.headers.get("location");
    if (!location) return readPage(url, response, signal);
    // Nobody reads the body of a redirect; cancelling it lets go of the connection.
    await response.body?.cancel();
    url = readAddress(location, url);
  }
  throw new ServiceError(400, "The page sends its readers in circles.");
}

function readAddress(address: string, base?: URL): URL {
  const url = URL.canParse(address, base) ? new URL(address, base) : undefined;
  if (!url || !/^https?:$/.test(url.protocol)) {
    throw new ServiceError(400, `“${address.slice(0, 200)}” is no web address.`);
  }
  // The part behind "#" is never sent to a server.
  url.hash = "";
  return url;
}

async function fetchOnce(service: ServiceContext, from: ReachedFrom, url: URL, signal: AbortSignal) {
  const reach = reachOf(service, from, url, "web_fetch");
  if (!reach.isOpen) throw new ServiceError(403, reach.reason);
  try {
    return await checkedFetch(service, url, reach.scope, {
      signal: AbortSignal.any([signal, AbortSignal.timeout(TIMEOUT_MS)]),
      headers: {
        "user-agent": "Korvel",
        accept: "text/html,text/plain,application/json,application/pdf,*/*;q=0.5",
      },
    });
  } catch (error) {
    // When the caller gave up, its own reason goes out. Our time limit doesn't touch this signal
    // and ends in the 502 below.
    signal.throwIfAborted();
    const reason = closedReason(error);
    throw new ServiceError(
      502,
      reason ? `${url.hostname} can't be reached. ${reason}` : `${url.hostname} doesn't answer.`,
    );
  }
}

async function readPage(url: URL, response: Response, signal: AbortSignal): Promise<FetchedPage> {
  // From `Text/HTML; charset="utf-8"` come "text/html" and "utf-8".
  const [contentType = "", ...parameters] = (response.headers.get("content-type") ?? "").split(";");
  const charset = parameters.map((each) => /^\s*charset="?([\w-]+)/i.exec(each)?.[1]).find(Boolean);
  return {
    url,
    status: response.status,
    contentType: contentType.trim().toLowerCase(),
    charset,
    ...(await readBody(url, response, signal)),
  };
}

/** As much as comes in time: some servers never end their answers. */
export async function readBody(
  url: URL,
  { body }: Response,
  signal: AbortSignal,
): Promise<Pick<FetchedPage, "bytes" | "isCut">> {
  // An answer without a body has no reader: the loop is skipped and the page has zero bytes.
  const reader = body?.getReader();
  const pieces: Uint8Array[] = [];
  let length = 0;
  let isCut = false;
  // Until here the request heeded the signal and its time limit; from here on it doesn't.
  const ending = AbortSignal.any([signal, AbortSignal.timeout(TIMEOUT_MS)]);
  // Cancelling also ends a read that is still waiting, as done, so the loop doesn't hang on a
  // silent server.
  const cut = () => {
    isCut = true;
    // Whatever breaks now was given up anyway.
    reader?.cancel().catch(() => {});
  };
  ending.addEventListener("abort", cut);
  try {
    while (reader && !isCut) {
      const { done, value } = await reader.read();
      if (done) break;
      pieces.push(value);
      length += value.length;
      if (length >= MAX_BYTES) cut();
    }
  } catch {
    throw new ServiceError(502, `${url.hostname} broke off its answer.`);
  } finally {
    ending.removeEventListener("abort", cut);
    // Thrown from here, the caller's reason replaces both a result and the 502 above.
    signal.throwIfAborted();
  }
  return { bytes: Buffer.concat(pieces), isCut };
}
