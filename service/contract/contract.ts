import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { Ajv2020, type CodeOptions, type ErrorObject, type ValidateFunction } from "ajv/dist/2020.js";
import addFormats from "ajv-formats";
import type { ValidationItem } from "@/api/types";
import { isEmoji } from "@/shared/emoji";
import { doInSteps } from "../long-work/in-steps";
import { type CheckKind, writtenChecks } from "./written-checks";

type Method = "get" | "post" | "put" | "patch" | "delete";

interface Parameter {
  readonly name: string;
  readonly in: "path" | "query" | "header";
  readonly required?: boolean;
  readonly schema: object;
}

interface OperationDocument {
  readonly operationId: string;
  readonly parameters?: readonly Parameter[];
  readonly requestBody?: { readonly required?: boolean; readonly content: Record<string, unknown> };
  readonly responses: Record<string, { readonly content?: Record<string, unknown> }>;
  readonly "x-base"?: string;
  readonly "x-stream"?: string;
  readonly "x-body-mb"?: number;
  readonly "x-body-parts"?: number;
}

interface ContractDocument {
  readonly paths: Record<string, Partial<Record<Method, OperationDocument>>>;
}

export interface ContractOperation {
  readonly id: string;
  readonly method: Method;
  /** With its placeholders in braces. */
  readonly path: string;
  /** Set for addresses that aren't under the API base. */
  readonly base: string | undefined;
  readonly isEventStream: boolean;
  readonly hasBody: boolean;
  readonly bodyRequired: boolean;
  readonly mostBodyMb: number;
  readonly mostBodyParts: number;
  /** Turns texts into the types of the contract, in place, and fills in defaults. */
  checkParameters(where: "path" | "query", values: Record<string, unknown>): ValidationItem[];
  checkBody(body: unknown): ValidationItem[];
  /** Compiles what lets a body pass. What tells all faults of one is seldom needed and can wait. */
  prepareBodyCheck(): void;
  checkAnswer(body: unknown): ValidationItem[];
}

/** The client's set of icons grows; what it doesn't know it draws as the usual one. */
const ICON_NAME = /^Icon\w{1,60}$/;

const DOCUMENT = fileURLToPath(new URL("../../api/generated/openapi.json", import.meta.url));
const DOCUMENT_ID = "contract";

/** So much fits into one text, one id and one list of a request where the contract doesn't say it. */
const LONGEST_TEXT = 10_000;
const LONGEST_ID = 1000;
const LONGEST_LIST = 1000;
/** Unknown ones included: they are let pass, and cost their time all the same. */
const MOST_FIELDS = 1000;
/** What people write fits in. Files go to an address of their own. */
export const USUAL_BODY_MB = 1;
/** The longest list of the contract with all that its entries have. */
export const USUAL_BODY_PARTS = 20_000;
/** What is nested deeper could be read, but neither checked nor written down again. */
const MOST_LEVELS = 500;

/** Times as every client reads them. What is reckoned from them still has four digits to its year. */
const USUAL_TIME = /^[1-9]\d{3}-\d\d-\d\dT([01]\d|2[0-3])[\d:.]+(Z|[+-]\d\d:\d\d)$/;
const LAST_TIME = Date.parse("9900-01-01T00:00:00Z");
const DAY_LENGTH = "2027-01-02".length;

/** Of the faults in a request the first few are named, of those in a long one only the first: there may be a million. */
const NAMED_FAULTS = 20;
const LONG_REQUEST = 20_000;
const LONGEST_SHOWN_VALUE = 200;

/** The contract's operations, each with its checks. A check is compiled when it is first needed. */
export const loadContract = lazy(readContract);

/** Has the checks compiled before anybody needs them: the first request of each kind would hold up the others. */
export function prepareChecks(): void {
  const operations = loadContract().filter((operation) => operation.hasBody);
  // What the build has written is read with the first.
  const left = writtenChecks ? operations.slice(0, 1) : operations;
  doInSteps(() => {
    left.pop()?.prepareBodyCheck();
    return left.length > 0;
  });
}

const PLACES = ["path", "query"] as const;
const BODY = "/requestBody/content/application~1json/schema";
const ANSWER = "/responses/200/content/application~1json/schema";

/** What checks requests, with the schemas that are to be compiled for it by the names of their checks. */
export function requestChecks(code: CodeOptions): Readonly<Record<CheckKind, CheckSource>> {
  const document = readDocument();
  const validators = requestValidators(document, code);
  const operations = Object.entries(document.paths).flatMap(([path, item]) =>
    Object.entries(item).map(([method, operation]) => ({ operation, pointer: pointerOf(path, method) })),
  );
  const parameters = operations.flatMap(({ operation, pointer }) =>
    PLACES.map((place) => [checkName(operation, place), parameterSchema(operation, place, pointer)]),
  );
  const bodies = operations
    .filter(({ operation }) => hasBody(operation))
    .map(({ operation, pointer }) => [checkName(operation, "body"), { $ref: pointer + BODY }]);
  return {
    parameters: { ajv: validators.parameters(), schemas: Object.fromEntries(parameters) },
    bodies: { ajv: validators.bodies(), schemas: Object.fromEntries(bodies) },
    faultyBodies: { ajv: validators.faultyBodies(), schemas: Object.fromEntries(bodies) },
  };
}

interface CheckSource {
  readonly ajv: Ajv2020;
  readonly schemas: Readonly<Record<string, object>>;
}

function readContract(): readonly ContractOperation[] {
  const document = readDocument();
  const validators: Validators = {
    ...requestValidators(document),
    answers: lazy(() => validator(document, { allErrors: true })),
  };
  return Object.entries(document.paths).flatMap(([path, item]) =>
    Object.entries(item).map(([method, operation]) =>
      describe(path, method as Method, operation, validators),
    ),
  );
}

const readDocument = () => JSON.parse(readFileSync(DOCUMENT, "utf8")) as ContractDocument;

function requestValidators(document: ContractDocument, code: CodeOptions = {}) {
  const requests = lazy(() => limited(document));
  return {
    // Query and path values arrive as texts.
    parameters: lazy(() =>
      withUsualTimes(validator(document, { allErrors: true, coerceTypes: "array", useDefaults: true, code })),
    ),
    bodies: lazy(() => withUsualTimes(validator(requests(), { code }))),
    faultyBodies: lazy(() => withUsualTimes(validator(requests(), { allErrors: true, code }))),
  };
}

/** Those that the build has written. */
const readyChecks = {
  parameters: lazy(() => writtenChecks?.parameters(usualFormats())),
  bodies: lazy(() => writtenChecks?.bodies(usualFormats())),
  faultyBodies: lazy(() => writtenChecks?.faultyBodies(usualFormats())),
} satisfies Record<CheckKind, unknown>;

const usualFormats = lazy(() => withUsualTimes(withFormats(new Ajv2020())).formats);

const checkName = ({ operationId }: OperationDocument, part: "path" | "query" | "body") =>
  `${operationId}_${part}`;
const pointerOf = (path: string, method: string) => `${DOCUMENT_ID}#/paths/${escapePointer(path)}/${method}`;
const hasBody = ({ requestBody }: OperationDocument) =>
  requestBody?.content["application/json"] !== undefined;

type Validators = Readonly<Record<CheckKind | "answers", () => Ajv2020>>;

/** A copy in which every text and every list has its limit. `name` is that of the field whose schema it is. */
function limited<T>(schema: T, name = ""): T {
  if (typeof schema !== "object" || schema === null) return schema;
  if (Array.isArray(schema)) return schema.map((each) => limited(each, name)) as T;
  const { type } = schema as { type?: unknown };
  const is = (kind: string) => type === kind || (Array.isArray(type) && type.includes(kind));
  return {
    ...(is("string") && { maxLength: /(^|_)ids?$/.test(name) ? LONGEST_ID : LONGEST_TEXT }),
    ...(is("array") && { maxItems: LONGEST_LIST }),
    ...(is("object") && { maxProperties: MOST_FIELDS }),
    ...(Object.fromEntries(
      Object.entries(schema).map(([key, value]) => [key, limited(value, key === "items" ? name : key)]),
    ) as T),
  };
}

function describe(
  path: string,
  method: Method,
  operation: OperationDocument,
  validators: Validators,
): ContractOperation {
  const pointer = pointerOf(path, method);
  const check = (kind: CheckKind, part: "path" | "query" | "body", schema: () => object) =>
    lazy(() => readyChecks[kind]()?.[checkName(operation, part)] ?? validators[kind]().compile(schema()));
  const parametersIn = (place: "path" | "query") =>
    check("parameters", place, () => parameterSchema(operation, place, pointer));
  const body = check("bodies", "body", () => ({ $ref: pointer + BODY }));
  const faultyBody = check("faultyBodies", "body", () => ({ $ref: pointer + BODY }));
  const answer = lazy(() => validators.answers().compile({ $ref: pointer + ANSWER }));
  const groups = { path: parametersIn("path"), query: parametersIn("query") };
  const jsonAnswer = operation.responses["200"]?.content?.["application/json"] !== undefined;
  return {
    id: operation.operationId,
    method,
    path,
    base: operation["x-base"],
    isEventStream: operation["x-stream"] === "sse",
    hasBody: hasBody(operation),
    bodyRequired: operation.requestBody?.required === true,
    mostBodyMb: operation["x-body-mb"] ?? USUAL_BODY_MB,
    mostBodyParts: operation["x-body-parts"] ?? USUAL_BODY_PARTS,
    checkParameters: (where, values) => faults(groups[where](), values, where),
    checkBody(value) {
      if (isDeeperThan(MOST_LEVELS, value)) return [{ msg: "body is nested too deeply", loc: ["body"] }];
      const first = faults(body(), value, "body");
      const isLong = first.length > 0 && JSON.stringify(value).length > LONG_REQUEST;
      return first.length === 0 || isLong ? first : faults(faultyBody(), value, "body");
    },
    prepareBodyCheck: () => void body(),
    checkAnswer: (value) => (jsonAnswer ? faults(answer(), value, "answer") : []),
  };
}

function parameterSchema(operation: OperationDocument, where: "path" | "query", pointer: string) {
  const own = (operation.parameters ?? [])
    .map((parameter, index) => ({ parameter, schema: { $ref: `${pointer}/parameters/${index}/schema` } }))
    .filter(({ parameter }) => parameter.in === where);
  return {
    type: "object",
    required: own.filter(({ parameter }) => parameter.required).map(({ parameter }) => parameter.name),
    properties: Object.fromEntries(
      own.map(({ parameter, schema }) => [
        parameter.name,
        // A default behind a reference isn't filled in, so it stands beside it.
        "default" in parameter.schema ? { ...schema, default: parameter.schema.default } : schema,
      ]),
    ),
  };
}

function validator(document: ContractDocument, options: object): Ajv2020 {
  const ajv = new Ajv2020({
    strict: false,
    verbose: true,
    validateSchema: false,
    // Shorter code would take a third more time to compile, and check no faster.
    code: { optimize: false },
    ...options,
  });
  return withFormats(ajv).addSchema(document, DOCUMENT_ID);
}

function withFormats(ajv: Ajv2020): Ajv2020 {
  addFormats.default(ajv);
  return ajv.addFormat("icon", (text: string) => ICON_NAME.test(text) || isEmoji(text));
}

/** A leap second, a year of five digits or a blank for the "T" would be stored, and pages couldn't read it. */
function withUsualTimes(ajv: Ajv2020): Ajv2020 {
  return ajv.addFormat("date-time", (text: string) => {
    const day = text.slice(0, DAY_LENGTH);
    const hasDay = new Date(day).toJSON()?.startsWith(day) ?? false;
    return hasDay && USUAL_TIME.test(text) && Date.parse(text) < LAST_TIME;
  });
}

function isDeeperThan(levels: number, value: unknown): boolean {
  let inner = [value].filter(isNested);
  for (let level = 0; level < levels && inner.length > 0; level++) {
    inner = inner.flatMap((each) => Object.values(each).filter(isNested));
  }
  return inner.length > 0;
}

const isNested = (value: unknown): value is object => typeof value === "object" && value !== null;

function faults(check: ValidateFunction, value: unknown, where: string): ValidationItem[] {
  if (check(value)) return [];
  return (check.errors ?? []).slice(0, NAMED_FAULTS).map((error) => validationItem(error, where));
}

function validationItem(error: ErrorObject, where: string): ValidationItem {
  const steps = error.instancePath.split("/").slice(1).map(unescapePointer);
  const missing: unknown = error.params.missingProperty;
  const loc = [where, ...steps, ...(typeof missing === "string" ? [missing] : [])];
  if (typeof missing === "string") return { msg: `${missing} is required`, loc };
  const allowed: unknown = error.params.allowedValues;
  const message = Array.isArray(allowed) ? `must be one of ${allowed.join(", ")}` : inWords(error);
  // The client has what it sent: only a value that can stand in a message goes back.
  const isShort = JSON.stringify(error.data ?? null).length <= LONGEST_SHOWN_VALUE;
  return { msg: `${loc.at(-1)} ${message ?? "is not valid"}`, loc, ...(isShort && { input: error.data }) };
}

/** Names and titles are what people make too long: they read this. */
function inWords({ message }: ErrorObject): string | undefined {
  return message?.replace("must NOT have more than", "can have at most");
}

function lazy<T>(make: () => T): () => T {
  let made: { value: T } | undefined;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}

const escapePointer = (text: string) => encodeURIComponent(text.replaceAll("~", "~0").replaceAll("/", "~1"));
const unescapePointer = (text: string) => text.replaceAll("~1", "/").replaceAll("~0", "~");
