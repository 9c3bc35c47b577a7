/*
 * Pins down how failures of unknown shape are read. The message comes from `detail`, either a text
 * or the first entry of a list, with a generic sentence for all else; message, reason and request
 * id may also lie in the cause.
 */
import { expect, test } from "vitest";
import {
  GENERIC_ERROR_MESSAGE,
  getErrorCode,
  getErrorMessage,
  getErrorStatusCode,
  getRequestId,
  isClientError,
} from "./api-error";

// The input "$& plan" is a replacement pattern of `String.replace`: inserted as a plain string it
// would turn into "value plan is too long".
test.each([
  [{ detail: "This canvas is archived" }, "This canvas is archived"],
  [{ detail: [{ msg: "value is too long", input: "$& plan" }] }, "$& plan is too long"],
  [{ detail: [{ msg: "Field required" }, { msg: "never shown" }] }, "Field required"],
  [new Error("outer", { cause: { detail: "The reason" } }), "The reason"],
  [{ detail: [] }, GENERIC_ERROR_MESSAGE],
  [{ detail: null }, GENERIC_ERROR_MESSAGE],
  ["a plain text", GENERIC_ERROR_MESSAGE],
  [undefined, GENERIC_ERROR_MESSAGE],
])("people are told %j as %j", (error, message) => {
  expect(getErrorMessage(error)).toBe(message);
});

test("reason and request id are found through a cause, the status only on the answer itself", () => {
  const answer = { detail: "No", status_code: 403, code: "model_disabled", request_id: "req_1" };
  const wrapped = new Error("outer", { cause: answer });
  expect([getErrorCode(wrapped), getRequestId(wrapped), getErrorStatusCode(wrapped)]).toEqual([
    "model_disabled",
    "req_1",
    null,
  ]);
  expect(getErrorStatusCode(answer)).toBe(403);
});

// Both ends of the range count as the client's fault, their outer neighbours don't.
test.each([
  [399, false],
  [400, true],
  [499, true],
  [500, false],
])("status %i is the client's fault: %s", (status_code, expected) => {
  expect(isClientError({ status_code })).toBe(expected);
});
