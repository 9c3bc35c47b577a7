/** Answers of a service that may do better in a moment. */
const RETRIED_STATUSES: readonly number[] = [408, 429, 500, 502, 503, 504];
/** Asking twice for one of these does no more than asking once. */
const RETRIED_METHODS: readonly string[] = ["GET", "PUT", "DELETE"];
const FIRST_RETRY_DELAY_MS = 300;
const TIMEOUT_MS = 10_000;

/** No answer came in time. Callers may take it for a lost network. */
export class RequestTimeoutError extends Error {
  override readonly name = "RequestTimeoutError";
}

/**
 * A fetch for single calls of `apiClient` that shouldn't fail for a moment's trouble: it tries again, `limit` times at
 * most, and gives up after ten seconds. A refusal comes back as an answer, so that the client sees it as it sees others.
 */
export function createApiFetch({ limit = 2 } = {}): (request: Request) => Promise<Response> {
  return async (request) => {
    const retries = RETRIED_METHODS.includes(request.method) ? limit : 0;
    for (let attempt = 0; ; attempt++) {
      const isLast = attempt >= retries;
      try {
        const response = await fetchInTime(request.clone());
        if (isLast || !RETRIED_STATUSES.includes(response.status)) return response;
      } catch (error) {
        if (isLast || request.signal.aborted) throw error;
      }
      await new Promise((resolve) => setTimeout(resolve, FIRST_RETRY_DELAY_MS * 2 ** attempt));
    }
  };
}

async function fetchInTime(request: Request): Promise<Response> {
  const timeout = AbortSignal.timeout(TIMEOUT_MS);
  try {
    return await fetch(request, { signal: AbortSignal.any([request.signal, timeout]) });
  } catch (error) {
    if (!timeout.aborted) throw error;
    throw new RequestTimeoutError(`No answer within ${TIMEOUT_MS / 1000} s`, { cause: error });
  }
}
