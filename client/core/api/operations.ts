import type { FetchOptions, MaybeOptionalInit } from "openapi-fetch";
import type { paths } from "@/api/types";

export type ApiMethod = "get" | "post" | "put" | "patch" | "delete";

/** The path templates that answer a method, such as "/chats/{chat_id}". */
export type ApiPath<Method extends ApiMethod> = {
  [Path in keyof paths]: paths[Path] extends Record<Method, unknown> ? Path : never;
}[keyof paths];

/** What a call is given: `{params: {path, query}, body}`, as far as its operation takes them. */
export type ApiParameters<Method extends ApiMethod, Path extends ApiPath<Method>> = Pick<
  FetchOptions<paths[Path][Method]>,
  "params" | "body"
>;

/** The body of a successful answer: its result stands under `data`. */
export type ApiAnswer<Method extends ApiMethod, Path extends ApiPath<Method>> = paths[Path][Method] extends {
  responses: { 200: { content: { "application/json": infer Answer } } };
}
  ? Answer
  : unknown;

/** One type where an operation works without parameters, another where it needs some. */
export type IfOptional<Method extends ApiMethod, Path extends ApiPath<Method>, Optional, Needed> =
  undefined extends MaybeOptionalInit<paths[Path], Method> ? Optional : Needed;

/** The end of a call's arguments: parameters may be left out where the operation needs none. */
export type ParametersThen<
  Method extends ApiMethod,
  Path extends ApiPath<Method>,
  Options = never,
> = IfOptional<
  Method,
  Path,
  [parameters?: ApiParameters<Method, Path>, options?: Options],
  [parameters: ApiParameters<Method, Path>, options?: Options]
>;
