/*
 * Measures the page's work when one app's access level changes, with the schema and the policy
 * answered from here. Each round first presses the level the app already has, which only closes
 * the menu, and then the other one; the difference of the two medians is the cost of the change
 * itself. The save is measured apart. What the page sends comes back as the saved policy, so each
 * round starts from the level the last one left.
 */
import type { Page } from "@playwright/test";
import type { LabelledRestrictionPolicy, RestrictionPolicyBody, RestrictionSystemSchema } from "@/api/types";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { nextFrame, workOf } from "./page-work";

const SYSTEMS = 30;
const RESOURCES_EACH = 10;
const ROUNDS = 9;
/** Somewhere in the middle of the page. */
const CHANGED = "App 15";
const RESTRICTIONS = "**/api/restrictions/organization";

/** What a change costs the page where a policy names much. */
export default function measureRestrictions(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    await signIn(page, world, "Ana Ruiz");
    await page.route("**/api/restrictions/schema", (route) => route.fulfill({ json: { data: schema } }));
    // A request without a body gets the initial policy, one with a policy gets that policy back
    // with labels. The routes have to stand before the page is opened.
    await page.route(RESTRICTIONS, async (route) => {
      const sent = route.request().postDataJSON() as { policy: RestrictionPolicyBody } | null;
      await route.fulfill({ json: { data: { policy: answered(sent?.policy ?? policy) } } });
    });
    await page.goto(`${world.address}/settings/org/restrictions`);
    await page.getByText("Load more groups").waitFor();

    const row = page.getByRole("group", { name: CHANGED, exact: true });
    // Opening the menu and moving to the level happen before the measurement, so that only the
    // press and its frame count.
    const workOfPress = async (level: string) => {
      await row.getByRole("button").first().click();
      await page.getByRole("menuitemradio", { name: level }).hover();
      return workOf(page, () => press(page));
    };
    const closed: number[] = [];
    const changed: number[] = [];
    const saved: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      // The app starts as read-only. Round 0 presses "Read only", which changes nothing, then "No
      // access"; round 1 presses "No access" first, which by then changes nothing. If the order
      // broke, the closing figure would contain a change too.
      const [before, after] = round % 2 === 0 ? ["Read only", "No access"] : ["No access", "Read only"];
      closed.push(await workOfPress(before));
      // Waiting starts before the press, because the answer may arrive while the press is still
      // being measured.
      const answer = page.waitForResponse(RESTRICTIONS);
      changed.push(await workOfPress(after));
      await row.getByRole("button", { name: after }).first().waitFor();
      const save = async () => {
        await (await answer).finished();
        await nextFrame(page);
      };
      saved.push(await workOf(page, save));
    }
    // Medians of 22 and 9 ms give 13. Where noise makes closing the slower of the two, the result
    // is 0 and not negative.
    const work = Math.max(0, median(changed) - median(closed));
    return [
      { what: "changing one of 30 apps with 300 resources", value: work, unit: "ms", limit: 30 },
      { what: "closing the menu in which it is chosen", value: median(closed), unit: "ms" },
      { what: "the change's save", value: median(saved), unit: "ms" },
    ];
  });
}

/** Presses what is under the pointer. The row shows the new level in the very next frame. */
async function press(page: Page): Promise<void> {
  await page.mouse.down();
  await page.mouse.up();
  await nextFrame(page);
}

const LABELS = { full_access: "Full access", read_only: "Read only", no_access: "No access" };
const LEVELS = Object.entries(LABELS).map(([key, label]) => ({
  key: key as keyof typeof LABELS,
  label,
  grants_write_actions: key === "full_access",
}));

const keys = Array.from({ length: SYSTEMS }, (_, index) => `app_${index}`);
/**
 * "app_15" becomes "App 15", the name by which the changed row is found, so the two have to stay
 * in step.
 */
const nameOf = (key: string) => key.replace("app_", "App ");

const schema = {
  default_access_levels: LEVELS,
  systems: keys.map(
    (key): RestrictionSystemSchema => ({
      key,
      label: nameOf(key),
      connected: true,
      required: false,
      access_levels: LEVELS,
      resource_types: [{ type: "channel", label: "Channel", input_type: "string" }],
      action_types: ["Read", "Write", "React", "Invite"].map((label) => ({
        type: label,
        label,
        kind: "messages",
        resource_types: ["channel"],
        is_read_action: label === "Read",
      })),
    }),
  ),
};

/**
 * 30 apps with 10 resources each make the 300 of the figure. Even resources have a level, odd ones
 * a list of actions, so both forms of access occur.
 */
const policy: RestrictionPolicyBody = {
  version: 1,
  default_access: "full_access",
  system_overrides: keys.map((system) => ({
    system,
    access: "read_only",
    resource_overrides: Array.from({ length: RESOURCES_EACH }, (_, index) => ({
      resource_type: "channel",
      resource_id: `${system}_${index}`,
      access: index % 2 === 0 ? "full_access" : ["Read", "React"],
    })),
  })),
};

/**
 * Turns a policy as it is sent into the form in which it is answered. A level becomes its key with
 * a label, a list of actions becomes a list of types that serve as their own labels.
 */
function answered({ default_access, system_overrides }: RestrictionPolicyBody): LabelledRestrictionPolicy {
  const labelled = (access: unknown) =>
    Array.isArray(access)
      ? access.map((type: string) => ({ type, label: type }))
      : { key: access as keyof typeof LABELS, label: LABELS[access as keyof typeof LABELS] };
  return {
    default_access: labelled(default_access) as never,
    system_overrides: system_overrides.map(({ system, access, resource_overrides }) => ({
      key: system,
      label: nameOf(system),
      access: labelled(access),
      resource_overrides: resource_overrides.map((resource) => ({
        ...resource,
        resource_label: resource.resource_id,
        access: labelled(resource.access),
      })),
    })),
  };
}
