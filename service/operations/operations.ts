import type { operations as Contract } from "@/api/types";
import type { ServiceContext } from "../context";
import type { Person } from "../records/people";
import type { Session } from "../sessions/sessions";
import type { Store } from "../store/store";

type Json<Content> = Content extends { content: { "application/json": infer Body } } ? Body : never;
type Known<Part> = Exclude<Part, undefined>;

export type OperationId = keyof Contract;

/** What an operation's handler is given. Parameters and body have passed the contract's checks. */
export interface OperationRequest<Id extends OperationId> {
  readonly path: Known<Contract[Id]["parameters"]["path"]>;
  readonly query: NonNullable<Contract[Id]["parameters"]["query"]>;
  readonly body: Contract[Id] extends { requestBody?: infer Body } ? Json<NonNullable<Body>> : never;
  /** Who is signed in. Operations open to everyone read `session` instead. */
  readonly user: Person;
  readonly session: Session | undefined;
  readonly store: Store;
  readonly service: ServiceContext;
  readonly raw: Request;
  /** Headers to add to the answer. */
  readonly headers: Headers;
}

/** The contract's answer, or a whole response for redirects and streams. */
type OperationAnswer<Id extends OperationId> =
  (Contract[Id] extends { responses: { 200: infer Success } } ? Json<Success> : never) | Response;

/**
 * Does for a person what they could ask for themselves: as in any request the contract checks what is given, and the
 * handler what they may do.
 */
export type Perform = <Id extends OperationId>(
  person: Person,
  operation: Id,
  given: Partial<Pick<OperationRequest<Id>, "path" | "query" | "body">>,
) => Promise<Exclude<OperationAnswer<Id>, Response>>;

export type OperationHandlers = {
  readonly [Id in OperationId]?: (
    request: OperationRequest<Id>,
  ) => OperationAnswer<Id> | Promise<OperationAnswer<Id>>;
};

/** Gives the handlers of one area their types: `operations({ listUsers({ query, user, store }) { … } })`. */
export function operations(handlers: OperationHandlers): OperationHandlers {
  return handlers;
}
