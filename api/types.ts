/** Every record, request and answer of the service contract, by its schema's name. */
export type * from "./generated/types";
