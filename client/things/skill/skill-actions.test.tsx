/*
 * Runs the skill actions against a fake service and checks both the requests they send and the
 * messages that appear. The first tests call the plain functions with four skills in different
 * install states; the later ones go through the admin controls and a small drop target, which rely
 * on the same hook. Answers are replaced within a test to bring about a refusal or to hold a
 * request open.
 */
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { fakeStorage } from "@/client/testing/fake-storage";
import { openView } from "@/client/testing/open-view";
import { installSkills, setSkillsForceInstall, uninstallSkills } from "./change-skills";
import { SkillAdminControls } from "./skill-admin-controls";
import { useSkillBulkActions } from "./use-skill-bulk-actions";

/**
 * A flag that isn't given is left out of the record altogether, as in a list that doesn't tell the
 * install state.
 */
const skill = (id: string, installed?: boolean, force_installed?: boolean): Canvas => ({
  ...{ id, title: id, type: "out", canvas_type: "skill" },
  ...(installed !== undefined && { installed }),
  ...(force_installed !== undefined && { force_installed }),
});
const own = skill("own", true);
const missing = skill("missing", false);
const unknown = skill("unknown");
const forced = skill("forced", false, true);
const all = [own, missing, unknown, forced];

const button = (name: string) => page.getByRole("button", { name, exact: true });

let service: ReturnType<typeof fakeService>;

beforeEach(() => {
  service = fakeService(
    Object.fromEntries(
      [...all, skill("other")].flatMap(({ id }) => [
        [`POST /skills/${id}/install`, { data: null }],
        [`DELETE /skills/${id}/install`, { data: null }],
        [`POST /canvas/${id}/admin_update`, { data: null }],
      ]),
    ),
  );
});

// The unknown skill is uninstalled but not installed: installing needs the flag to be exactly
// false, uninstalling only needs it not to be false. The forced one takes part in neither.
test.each([
  ["installed", installSkills, ["POST /skills/missing/install"], "Skill installed"],
  [
    "uninstalled",
    uninstallSkills,
    ["DELETE /skills/own/install", "DELETE /skills/unknown/install"],
    "2 skills uninstalled",
  ],
])("only skills that can be are %s", async (_, change, requests, message) => {
  await openView(null, { user: {} });
  await change(appQueryClient, all);
  expect(service.asked()).toEqual(requests);
  await expect.element(page.getByText(message)).toBeVisible();
});

test("what fails for one skill is told of, and the others are counted", async () => {
  await openView(null, { user: {} });
  // Already forced, so nothing is left to send.
  await setSkillsForceInstall(appQueryClient, [forced], true);
  expect(service.asked()).toEqual([]);

  service.answers["POST /canvas/own/admin_update"] = () => refuse(409, "This one is locked");
  // Own, missing and unknown are sent and forced is skipped; one refusal out of three leaves two
  // for the message.
  await setSkillsForceInstall(appQueryClient, all, true);
  expect(service.asked()).toHaveLength(3);
  await expect.element(page.getByText("2 skills installed for all users")).toBeInTheDocument();
  await expect.element(page.getByText("This one is locked")).toBeInTheDocument();
});

test("admins install a skill for everybody where they share it, once its access is saved", async () => {
  const controls = (canvas: Canvas, hasUnsavedAccessChanges = false, userIsAdmin = true) => (
    <SkillAdminControls {...{ canvas, hasUnsavedAccessChanges, userIsAdmin }} />
  );
  // Without admin rights the hook hands out no function, and the controls render nothing.
  const { rerender } = await openView(controls(own, false, false), { user: {} });
  await expect.element(button("Install")).not.toBeInTheDocument();
  await rerender(controls(own, true));
  await expect.element(page.getByText("Save your sharing changes first")).toBeVisible();
  await expect.element(button("Install")).toBeDisabled();

  await rerender(controls(own));
  service.answers["POST /canvas/own/admin_update"] = () => refuse(500, "Try later");
  await button("Install").click();
  await expect.element(page.getByText("Try later")).toBeVisible();
  // A refusal must free the button again, so that the admin can retry.
  await expect.element(button("Install")).toBeEnabled();

  await rerender(controls(forced));
  await button("Remove").click();
  await expect.element(page.getByText("Removed for all users")).toBeVisible();
  expect(await service.requests.at(-1)?.json()).toEqual({ force_installed: false });
});

test("dropped packages are imported, each shown while it is on its way", async () => {
  // The promise's executor runs at once and puts the real resolver here, so the test decides when
  // the import is answered.
  let answer = (_: Response) => {};
  const imported = new Promise<Response>((resolve) => {
    answer = resolve;
  });
  Object.assign(service.answers, fakeStorage(), { "POST /skills/install": () => imported });
  await openView(<DropPlace />, { user: {} });
  await button("Drop notes.txt").click();
  await expect.element(page.getByText("Only ZIP files are supported")).toBeVisible();

  // With one package among the files, the other file is passed over; the ending is compared in
  // lower case, so .ZIP counts.
  await button("Drop review.ZIP, notes.txt").click();
  await expect.element(page.getByRole("listitem")).toHaveTextContent("review.ZIP");
  // The upload comes first, so the import request has to be waited for.
  await expect.poll(() => service.asked()).toContain("POST /skills/install");
  expect(await service.requests.at(-1)?.json()).toEqual({ source: "zip_file", file_id: "file_1" });
  answer(refuse(422, "It says nothing of itself"));
  await expect.element(page.getByText("It says nothing of itself")).toBeVisible();
  // The entry goes away after a failed import too.
  await expect.element(page.getByRole("listitem")).not.toBeInTheDocument();
});

/**
 * Replaces real dragging: each button hands its files straight to the hook's drop handler, and the
 * list shows what is pending.
 */
function DropPlace() {
  const { handleFileDrop, pendingInstalls } = useSkillBulkActions();
  return (
    <>
      {[["notes.txt"], ["review.ZIP", "notes.txt"]].map((names) => (
        <button
          key={names.length}
          type="button"
          onClick={() => handleFileDrop(names.map((name) => new File(["x"], name)))}
        >
          Drop {names.join(", ")}
        </button>
      ))}
      <ul>
        {pendingInstalls.map(({ id, name }) => (
          <li key={id}>{name}</li>
        ))}
      </ul>
    </>
  );
}
