import { isRecord } from "@/shared/plain-values";
import {
  CONNECT_SOURCE,
  type ConnectMessage,
  DATA_OPERATIONS,
  type DataOperation,
  type RequestMessage,
  type RequestPayload,
} from "@/shared/previews/app-data-messages";

/** What is wrong with a message, in the form of JSON-schema validators. */
export interface MessageProblem {
  readonly instancePath: string;
  readonly schemaPath: string;
  readonly keyword: string;
  readonly params: Readonly<Record<string, unknown>>;
}

const CONNECT_FIELDS = ["source", "nonce", "version"] as const satisfies (keyof ConnectMessage)[];

/** The first thing that keeps a message from being a `ConnectMessage`, or null. Other fields don't matter. */
export function validateDataStoreConnect(message: unknown): MessageProblem | null {
  if (!isRecord(message)) return wrongType("", "object");
  for (const missingProperty of CONNECT_FIELDS) {
    if (message[missingProperty] !== undefined) continue;
    return { instancePath: "", schemaPath: "#/required", keyword: "required", params: { missingProperty } };
  }
  if (message.source !== CONNECT_SOURCE) {
    return {
      instancePath: "/source",
      schemaPath: "#/properties/source/const",
      keyword: "const",
      params: { allowedValue: CONNECT_SOURCE },
    };
  }
  if (typeof message.nonce !== "string") return wrongType("nonce", "string");
  return Number.isInteger(message.version) ? null : wrongType("version", "integer");
}

function wrongType(field: string, type: string): MessageProblem {
  return {
    instancePath: field && `/${field}`,
    schemaPath: field ? `#/properties/${field}/type` : "#/type",
    keyword: "type",
    params: { type },
  };
}

/** Names what is stored. Dots alone would lead elsewhere in an address. */
const IDENTIFIER = /^(?!\.+$)[\w.:-]{1,100}$/;

const PAYLOAD_CHECKS: { readonly [Field in keyof Required<RequestPayload>]: (value: unknown) => boolean } = {
  table: isText,
  rowId: isIdentifier,
  cursor: isText,
  limit: (value) => Number.isSafeInteger(value) && Number(value) > 0,
  mine: (value) => typeof value === "boolean",
  data: isRecord,
  version: Number.isSafeInteger,
  idempotencyKey: isIdentifier,
};

interface OperationFields {
  readonly needed: readonly (keyof RequestPayload)[];
  readonly optional?: readonly (keyof RequestPayload)[];
}

const OPERATION_FIELDS: Readonly<Record<DataOperation, OperationFields>> = {
  store: { needed: [] },
  me: { needed: [] },
  access: { needed: ["table"] },
  list: { needed: ["table"], optional: ["cursor", "limit", "mine"] },
  get: { needed: ["table", "rowId"] },
  create: { needed: ["table", "data"], optional: ["idempotencyKey"] },
  save: { needed: ["table", "data"] },
  update: { needed: ["table", "rowId", "data", "version"] },
  remove: { needed: ["table", "rowId"], optional: ["version"] },
};

/** Whether a message asks for one of the operations, with what it needs and nothing else. */
export function isRequestMessage(message: unknown): message is RequestMessage {
  if (!isRecord(message)) return false;
  const { requestId, op, payload = {}, ...others } = message;
  if (!isIdentifier(requestId) || !isOperation(op) || !isRecord(payload)) return false;
  if (Object.keys(others).length > 0) return false;
  const { needed, optional = [] } = OPERATION_FIELDS[op];
  const given = Object.keys(payload).filter((field) => payload[field] !== undefined);
  const allowed: readonly string[] = [...needed, ...optional];
  return (
    needed.every((field) => given.includes(field)) &&
    given.every(
      (field) => allowed.includes(field) && PAYLOAD_CHECKS[field as keyof RequestPayload](payload[field]),
    )
  );
}

/**
 * The message that asks for an operation. Throws where it would be none, which the window answers by cutting the app off
 * from its data: a mistake in one call must not cost the app all others.
 */
export function requestMessage(
  requestId: string,
  op: DataOperation,
  payload: { readonly [Field in keyof RequestPayload]: RequestPayload[Field] | null },
): RequestMessage {
  // Answers have null for what there is none of, such as a next page, and apps hand it on.
  const given = Object.fromEntries(Object.entries(payload).filter(([, value]) => value !== null));
  const message = { requestId, op, payload: given };
  if (isRequestMessage(message)) return message;
  throw Object.assign(new Error(`korvelData.${op} was called with something that it doesn't take`), {
    code: "invalid_payload",
    pointer: null,
  });
}

function isOperation(value: unknown): value is DataOperation {
  return DATA_OPERATIONS.some((operation) => operation === value);
}

function isIdentifier(value: unknown): boolean {
  return typeof value === "string" && IDENTIFIER.test(value);
}

function isText(value: unknown): boolean {
  return typeof value === "string" && value !== "";
}
