/*
 * Checks that the organization task is decided by name and logo together.
 */
import { expect, test } from "vitest";
import { onboardingTasks } from "./onboarding-tasks";

const logo = { signed_url: "https://files.example/logo.png" };

// "Acme Organizations" passes because the name is matched by whole word, and the plural is another
// word.
test.each([
  { name: "Acme Organization", icon_file: logo, isSetUp: false },
  { name: "Ana's organization", icon_file: logo, isSetUp: false },
  { name: "Acme Organizations", icon_file: logo, isSetUp: true },
  { name: "Acme", icon_file: logo, isSetUp: true },
  { name: "Acme", icon_file: null, isSetUp: false },
])("an organization named $name is set up: $isSetUp", ({ name, icon_file, isSetUp }) => {
  // Without a status the other five tasks stay open, so only `org-workspace` can be checked here.
  const tasks = onboardingTasks(undefined, { id: "org_1", name, icon_file } as never);
  expect(tasks.filter(({ checked }) => checked).map(({ id }) => id)).toEqual(
    isSetUp ? ["org-workspace"] : [],
  );
});
