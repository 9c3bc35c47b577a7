import type { ApiMethod, ApiParameters, ApiPath } from "./operations";

/** Where the answer to a request is cached. */
export type ApiQueryKey<Method extends ApiMethod, Path extends ApiPath<Method>> = readonly [
  method: Method,
  path: Path,
  parameters: ApiParameters<Method, Path>,
];

/** A key's beginning: it reaches all that is cached under the path, or under the given ones of its parameters. */
export type ApiQueryPrefix<Method extends ApiMethod, Path extends ApiPath<Method>> = readonly [
  method: Method,
  path: Path,
  parameters?: SomeOf<ApiParameters<Method, Path>>,
];

type SomeOf<Value> = Value extends object ? { [Name in keyof Value]?: SomeOf<Value[Name]> } : Value;

/** The key of what is to be read again or changed in the cache, whatever its other parameters are. */
export function apiQueryKey<Method extends ApiMethod, Path extends ApiPath<Method>>(
  ...key: ApiQueryPrefix<Method, Path>
): ApiQueryPrefix<Method, Path> {
  return key;
}
