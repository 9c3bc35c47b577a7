/*
 * Runs an operation by its id, whether a request from outside or the service itself asks for it.
 * Both ways meet in runOperation, which checks the parameters and body against the contract before
 * it calls the handler. The function from createPerform looks the operation up and makes up the
 * parts of a request that an internal call lacks, such as headers.
 */
import { type ContractOperation, loadContract } from "../contract/contract";
import { ServiceError } from "../contract/service-error";
import { handlers } from "../operations";
import type { OperationId, OperationRequest, Perform } from "../operations/operations";
import { onceAReading } from "../rights/once-a-reading";

/**
 * Which handler is called is known only at run time, so the types of the single operations are
 * given up here.
 */
type UntypedHandler = (request: OperationRequest<OperationId>) => unknown;

/** A request whose parameters and body nobody has checked yet. */
interface UncheckedRequest extends Omit<OperationRequest<OperationId>, "path" | "query" | "body" | "user"> {
  readonly path: Record<string, unknown>;
  readonly query: Record<string, unknown>;
  readonly body: unknown;
  readonly user: OperationRequest<OperationId>["user"] | undefined;
}

/** Checks a request against the contract and lets its handler answer it. */
export async function runOperation(
  operation: ContractOperation,
  request: UncheckedRequest,
): Promise<unknown> {
  const { path, query, body } = request;
  // Faults are collected from path, query and body, so that one 422 names them all.
  const faults = [...operation.checkParameters("path", path), ...operation.checkParameters("query", query)];
  if (body !== undefined) faults.push(...operation.checkBody(body));
  if (faults.length > 0) throw new ServiceError(422, faults);

  const handler = handlers[operation.id as OperationId] as UntypedHandler | undefined;
  if (!handler) throw new ServiceError(501, `${operation.id} isn't built yet`, { code: "not_built" });
  // Wrapped in a function so that onceAReading can run the handler within itself; methods other
  // than get call it directly.
  const answer = () => handler(request as unknown as OperationRequest<OperationId>);
  return operation.method === "get" ? onceAReading(answer) : answer();
}

/**
 * Filled at the first internal call and shared by all later ones, so the lookup table is built
 * once.
 */
let known: ReadonlyMap<string, ContractOperation> | undefined;

/** Is given the service when it is asked: it stands in there itself. */
export function createPerform(service: () => OperationRequest<OperationId>["service"]): Perform {
  return async (user, id, { path = {}, query = {}, body }) => {
    known ??= new Map(loadContract().map((operation) => [operation.id, operation]));
    const operation = known.get(id);
    // A plain Error without a status, unlike the refusals in runOperation: the id comes from the
    // service's own code.
    if (!operation) throw new Error(`The contract has no ${id}`);
    const context = service();
    const answer = await runOperation(operation, {
      path: { ...path },
      query: { ...query },
      body,
      user,
      session: undefined,
      store: context.store,
      service: context,
      raw: new Request(context.address),
      headers: new Headers(),
    });
    // Handlers answer what the contract says of their operation.
    return answer as never;
  };
}
