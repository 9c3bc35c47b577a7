/*
 * Pins down when `mayCall` lets a tool be called if single resources differ from the rest of their
 * system. Each row joins an access setting, the fields that the tool declares and the input of one
 * call with the expected verdict. In these rows a call passes only if its input shows that it
 * stays with open things.
 */
import { expect, test } from "vitest";
import { mayCall, type SystemAccess } from "./tool-access";

/**
 * `names` holds both an id and a readable name, and the rows below use either.
 */
const PLATFORM = { type: "team", names: ["team_1", "Platform"], access: "full_access" } as const;
const BOARD = { type: "team", names: ["team_2", "Board"], access: "no_access" } as const;

const onlyPlatform: SystemAccess = { access: "no_access", resources: [PLATFORM] };
const allButBoard: SystemAccess = { access: "full_access", resources: [BOARD] };

const openAndClosed: SystemAccess = { access: "full_access", resources: [PLATFORM, BOARD] };

/**
 * The schema of each field is empty, so a verdict can rest on field names and values alone, not on
 * types.
 */
const tool = (fields: readonly string[]) => ({
  name: "find_issues",
  input_schema: { type: "object", properties: Object.fromEntries(fields.map((field) => [field, {}])) },
});

// In the last row `{}` names nothing, and as Board is closed the call is refused although the
// system is open. In the sixth, `Platform` and `team_1` are the same team, and neither the “2nd”
// in the title nor the priority 2 counts as pointing elsewhere.
test.each([
  ["the one thing that is open", onlyPlatform, ["team"], { team: "Platform" }, true],
  ["another thing", onlyPlatform, ["team"], { team: "Board" }, false],
  [
    "an open thing in a field that the tool overlooks",
    onlyPlatform,
    ["id"],
    { id: "7", team: "Platform" },
    false,
  ],
  [
    "the one thing that is open with an issue that may lie elsewhere",
    onlyPlatform,
    ["team", "issue"],
    { team: "Platform", issue: "BRD-7" },
    false,
  ],
  [
    "an open thing, and deep in it another one",
    openAndClosed,
    ["team", "change"],
    { team: "Platform", change: { parentId: "7" } },
    false,
  ],
  [
    "the one thing that is open, by its id too, with plain words and figures",
    onlyPlatform,
    ["team", "team_id", "title", "priority"],
    { team: "Platform", team_id: "team_1", title: "Mend the 2nd door", priority: 2 },
    true,
  ],
  ["the one thing that is closed", allButBoard, ["team"], { team: "team_2" }, false],
  ["no thing at all, so that it could be the closed one", allButBoard, ["team"], {}, false],
])("a call that names %s", (_, access, fields, input, isAllowed) => {
  expect(mayCall(access, tool(fields), input)).toBe(isAllowed);
});
