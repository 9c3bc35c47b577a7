/*
 * Runs the module text that `writeChecks` gives, puts it in the place of `./written-checks`, and
 * compares each operation's checks with those compiled from source.
 */
import { createRequire } from "node:module";
import { expect, test, vi } from "vitest";
import type { writtenChecks } from "./written-checks";

const PLACES = ["path", "query"] as const;

test("the checks that the build has written find what those compiled from source find", async () => {
  const { loadContract: fromSource } = await import("./contract");
  const { writeChecks } = await import("./write-checks");
  const module: { writtenChecks?: typeof writtenChecks } = {};
  // The text fills `exports` and calls `require`, so a function with these two parameters can run
  // it without a file.
  new Function("exports", "require", writeChecks())(module, createRequire(import.meta.url));
  // Without this the second import would answer with the `./contract` that is already loaded, and
  // both sides would be the same.
  vi.resetModules();
  vi.doMock("./written-checks", () => module);
  const { loadContract: fromBuild } = await import("./contract");

  expect(Object.keys(module.writtenChecks ?? {})).toHaveLength(3);
  const ready = new Map(fromBuild().map((operation) => [operation.id, operation]));
  for (const operation of fromSource()) {
    const other = ready.get(operation.id);
    for (const place of PLACES) {
      // Each side gets an object of its own, since what a check leaves in it is compared as well.
      const sent = () => ({ size: "many", created_at_from: "2027-02-30T10:00:00Z", with_chats: "true" });
      const [one, two] = [sent(), sent()];
      expect(other?.checkParameters(place, two)).toEqual(operation.checkParameters(place, one));
      expect(two).toEqual(one);
    }
    if (!operation.hasBody) continue;
    for (const body of [{}, [], { name: 7, icon: "no icon", title: "a".repeat(30_000) }]) {
      expect(other?.checkBody(body)).toEqual(operation.checkBody(body));
    }
  }
});
