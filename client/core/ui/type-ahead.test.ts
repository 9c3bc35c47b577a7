import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { typeAhead } from "./type-ahead";

test("what is typed while a new field gets the focus stands there once, in the order of its keys", async () => {
  const typing = typeAhead();
  typing.handOver();
  await userEvent.keyboard("We ");
  const field = document.createElement("textarea");
  document.body.append(field);
  onTestFinished(() => field.remove());

  field.focus();
  // The page that was opened leads on at once, and a key is quicker than what waits for its turn.
  typing.end();
  field.dispatchEvent(new KeyboardEvent("keydown", { key: "g", bubbles: true, cancelable: true }));
  field.blur();
  field.focus();
  await expect.poll(() => field.value).not.toBe("");
  await userEvent.keyboard("o");
  expect(field.value).toBe("We go");
});
