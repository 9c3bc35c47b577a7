/*
 * Checks that the login choice lives in the folder, not in the object that set it.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { keptLoginItem } from "./login-item";

test("what the user chose for logins outlives the program", () => {
  const folder = mkdtempSync(join(tmpdir(), "korvel-login-"));
  // Each choice is made twice, since repeating it must do no harm.
  const seen = [true, true, false, false].map((enabled) => {
    keptLoginItem(folder).setEnabled(enabled);
    return keptLoginItem(folder).isEnabled();
  });
  expect(seen).toEqual([true, true, false, false]);
  rmSync(folder, { recursive: true });
});
