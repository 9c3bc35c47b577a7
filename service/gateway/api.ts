/*
 * Turns the operations of the contract into routes and takes each request through the same steps:
 * size of the body, session, access, query and body, handler, answer. A step that fails throws,
 * and a single catch turns the error into a JSON answer with the request's id. The order matters:
 * nobody's body is read before it is clear that they may call the operation. The same routes serve
 * ordinary requests and, limited to event streams, those that arrive over a socket.
 */
import { Hono } from "hono";
import { createId } from "@/shared/identifiers";
import { SHOWN_USER_HEADER } from "@/shared/service-client/client-info";
import { WITH_PARTS } from "@/shared/service-client/repeated-parts";
import type { ServiceContext } from "../context";
import { type ContractOperation, loadContract } from "../contract/contract";
import { ServiceError } from "../contract/service-error";
import { writeAnswer } from "../contract/write-answer";
import { diskFull, isDiskFull } from "../files/disk-room";
import { during } from "../long-work/watch-stalls";
import type { OperationId } from "../operations/operations";
import { answerFor, clientSessionId } from "../operations/request-origin";
import { people } from "../records/people";
import type { Session } from "../sessions/sessions";
import { bearerToken } from "./bearer-token";
import { checkBodyParts, checkBodySize } from "./body-size";
import { findClientSession } from "./client-session";
import { remoteAddress } from "./remote-address";
import { runOperation } from "./run-operation";

/** Operations that answer without a signed-in user. */
const OPEN_TO_EVERYONE: ReadonlySet<string> = new Set([
  // Its address carries the access of whoever was given it.
  "downloadDataExport",
  "exchangeToken",
  "getCanvas",
  "getFeatures",
  // Answers whoever brings an API token, too.
  "listAuditEvents",
  // Opened in a browser, which may know nobody.
  "listTrustedSources",
  // Pictures of texts that are open to everybody.
  "viewFile",
]);

const WHO_AM_I: OperationId = "getCurrentUser";

interface ApiOptions {
  /**
   * When set, a result that breaks the contract becomes a 500 instead of being sent.
   */
  readonly checkAnswers: boolean;
  /** Answer nothing but event streams. */
  readonly onlyStreams?: boolean;
}

interface ReceivedRequest {
  readonly request: Request;
  readonly path: Record<string, unknown>;
  readonly ipAddress: string | null;
}

/** The JSON interface: finds who asks, checks the request against the contract and calls its handler. */
export function createApi(service: ServiceContext, options: ApiOptions): Hono {
  const api = new Hono();
  for (const operation of loadContract()) {
    if (operation.base || (options.onlyStreams && !operation.isEventStream)) continue;
    // From the contract's notation to Hono's: "/files/{file_id}" becomes "/files/:file_id".
    const path = operation.path.replaceAll(/\{(\w+)\}/g, ":$1");
    api.on(operation.method.toUpperCase(), path, async (context) => {
      const request = context.req.raw;
      const path = { ...context.req.param() };
      const received = { request, path, ipAddress: remoteAddress(context) };
      return during(operation.id, () => answer(service, operation, received, options));
    });
  }
  return api;
}

async function answer(
  service: ServiceContext,
  operation: ContractOperation,
  { request, path, ipAddress }: ReceivedRequest,
  { checkAnswers }: ApiOptions,
): Promise<Response> {
  // Made before anything can fail, so that the log, a refusal and a JSON answer can all name the
  // same id.
  const requestId = createId("req");
  try {
    // Comes first, so that a body announced as too large costs no lookup of a session.
    checkBodySize(request, operation.mostBodyMb);
    const found = findSession(service, request);
    // The person is kept apart from the user below: a person without a user is one whose account
    // isn't active, and gets a different message.
    const person = found && people(service.store).get(found.user_id);
    // Who was disabled is a visitor, whatever the browser still sends.
    const [session, user] = person?.status === "active" ? [found, person] : [];
    if (session && showsAnotherAccount(session, operation, request)) {
      throw new ServiceError(401, "This browser is signed in to another account now");
    }
    // Open operations go on without a user, also for somebody whose account is disabled; their
    // handlers get user and session as undefined.
    if (!OPEN_TO_EVERYONE.has(operation.id) && !user) {
      throw person ? accountDisabled() : new ServiceError(401, "Please sign in");
    }
    const query = queryOf(request);
    const body = await readBody(operation, request);
    // Handed to the handler as well, so what it sets here travels with the JSON answer. Only the
    // content type is set afterwards and replaces any earlier one.
    const headers = new Headers({ "x-request-id": requestId, "cache-control": "no-store" });
    const given = { path, query, body, user, session, store: service.store, service, raw: request, headers };
    const origin = { userId: user?.id ?? null, clientSessionId: clientSessionId(request.headers), ipAddress };
    const result = await answerFor(origin, () => runOperation(operation, given));
    // A handler that builds its own Response, such as a stream, answers for all of it: neither the
    // check nor the headers prepared above apply.
    if (result instanceof Response) return result;
    if (checkAnswers) refuseWrongAnswer(operation, result);
    const { text, type } = await writeAnswer(result, request.headers.get("accept") === WITH_PARTS);
    headers.set("content-type", type);
    return new Response(Buffer.from(text), { headers });
  } catch (error) {
    // A ServiceError is an expected refusal and stays out of the log. Anything else is logged
    // under the id that the caller receives too.
    if (!(error instanceof ServiceError)) console.error(`${operation.id} failed (${requestId})`, error);
    return errorResponse(error, requestId);
  }
}

/** Whoever worked until now reads on the start page why that ended. */
function accountDisabled(): ServiceError {
  // The status is the same 401 as for a visitor; the code is what tells the two apart.
  return new ServiceError(
    401,
    "Your account has been disabled. An admin of your organization can enable it again.",
    {
      code: "account_disabled",
    },
  );
}

function findSession(service: ServiceContext, { headers }: Request): Session | undefined {
  return findClientSession(service, {
    accessToken: bearerToken(headers),
    origin: headers.get("origin"),
    cookie: headers.get("cookie"),
  });
}

/** A tab that hasn't followed an account switch must neither read nor write as the new account; it may ask for it. */
function showsAnotherAccount(session: Session, { id }: ContractOperation, { headers }: Request): boolean {
  // Without this header nothing is compared, so clients that don't send it aren't held up. If a
  // tab shows user_ana while the session belongs to user_ben, only the question who is signed in
  // gets through.
  const shownId = headers.get(SHOWN_USER_HEADER);
  return session.client === "browser" && shownId !== null && shownId !== session.user_id && id !== WHO_AM_I;
}

function queryOf(request: Request): Record<string, unknown> {
  const values: Record<string, unknown> = {};
  const parameters = new URL(request.url).searchParams;
  // The set visits a repeated name once, as getAll already brings its values together.
  for (const name of new Set(parameters.keys())) {
    // "ids=a&ids=b" gives ids as ["a", "b"] and "ids[]=a" gives ["a"], but "ids=a" gives the plain
    // text "a". A list of one is therefore recognized only by its brackets.
    const all = parameters.getAll(name);
    // Lists come as "ids=a&ids=b" or, from some clients, as "ids[]=a".
    values[name.replace(/\[\]$/, "")] = all.length > 1 || name.endsWith("[]") ? all : all[0];
  }
  return values;
}

async function readBody(operation: ContractOperation, request: Request): Promise<unknown> {
  if (!operation.hasBody) return undefined;
  const text = await request.text();
  // An empty body counts as none where it is optional. Where it is required, it goes on to
  // JSON.parse, fails there and ends as a 422.
  if (text === "" && !operation.bodyRequired) return undefined;
  // Looks at the text before it is parsed, so a body with too many parts is never built up as
  // objects.
  checkBodyParts(text, operation.mostBodyParts);
  try {
    return JSON.parse(text);
  } catch {
    throw new ServiceError(422, [{ msg: "The request's body isn't JSON", loc: ["body"] }]);
  }
}

function refuseWrongAnswer(operation: ContractOperation, result: unknown): void {
  // As it will travel: undefined fields are gone.
  const faults = operation.checkAnswer(JSON.parse(JSON.stringify(result)));
  if (faults.length === 0) return;
  const list = faults.map(({ loc, msg }) => `  ${loc?.join(".")}: ${msg}`).join("\n");
  // A plain Error on purpose: the faults go to the log, while the caller reads only the general
  // apology of a 500.
  throw new Error(`${operation.id} answers against the contract:\n${list}`);
}

export function errorResponse(failure: unknown, requestId: string): Response {
  // A full disk surfaces as an error of the file system, so it is exchanged before the test for
  // known errors; otherwise it would end as a nameless 500.
  const error = isDiskFull(failure) ? diskFull() : failure;
  const known = error instanceof ServiceError;
  const status = known ? error.status : 500;
  // Only a ServiceError may speak for itself. The message of any other error stays inside, and
  // code and data are null.
  const body = {
    detail: known ? error.detail : "Sorry, something went wrong. Please try again.",
    status_code: status,
    code: (known && error.extras.code) || null,
    data: (known && error.extras.data) || null,
    request_id: requestId,
  };
  // Undefined or false spreads into nothing, so the header is missing unless the error names a
  // time.
  const retryAfter = known && error.extras.retryAfter;
  return Response.json(body, {
    status,
    headers: {
      "x-request-id": requestId,
      "cache-control": "no-store",
      ...(retryAfter && { "retry-after": retryAfter }),
    },
  });
}
