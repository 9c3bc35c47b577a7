import type { Ajv2020, ValidateFunction } from "ajv/dist/2020.js";

/** What checks a part of requests: all faults of a body are looked for only once it has one. */
export type CheckKind = "parameters" | "bodies" | "faultyBodies";

/** Each makes its checks ready to run, by their names. */
type WrittenChecks = Readonly<
  Record<CheckKind, (formats: Ajv2020["formats"]) => Readonly<Record<string, ValidateFunction>>>
>;

/** The built service has here what `write-checks.ts` writes. From source each check is compiled when it is first needed. */
export const writtenChecks: WrittenChecks | undefined = undefined;
