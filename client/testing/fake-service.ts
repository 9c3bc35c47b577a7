import { afterEach, vi } from "vitest";

type Answer = unknown | ((request: Request) => Response | Promise<Response>);

/** Stands in for the service: answers by method and path, such as "GET /users/me", and keeps what it was asked. */
export function fakeService(answers: Record<string, Answer> = {}) {
  const requests: Request[] = [];
  vi.stubGlobal("fetch", async (input: Request | string, init?: RequestInit) => {
    const request = new Request(input, init);
    request.signal.throwIfAborted();
    requests.push(request);
    const name = nameOf(request);
    const answer = answers[name];
    if (typeof answer === "function") return answer(request);
    return name in answers ? Response.json(answer) : refuse(404);
  });
  return {
    /** Changed answers count from the next request on. */
    answers,
    requests,
    asked: () => requests.map(nameOf),
  };
}

afterEach(() => {
  vi.unstubAllGlobals();
});

function nameOf({ method, url }: Request): string {
  return `${method} ${decodeURI(new URL(url).pathname.replace(/^\/api/, ""))}`;
}

export function refuse(status: number, detail = "Refused"): Response {
  return Response.json({ detail, status_code: status, request_id: "req_1" }, { status });
}

/** What fetch does when there is no way to the service. */
export function unreachable(): never {
  throw new TypeError("Failed to fetch");
}
