/*
 * Checks how restriction policies of an organisation and its groups combine, who may read or
 * change them, and which systems and resources can be chosen for them. All tests share one
 * service, and what they write stays there. The first needs an organisation without any policy, so
 * it must run before the others; it leaves policies behind for the organisation and two groups,
 * and the last one replaces the organisation's.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { AccessLevel, RestrictionPolicyBody } from "@/api/types";
import { channels } from "../records/channels";
import { resourceLabel } from "../records/restrictions";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Without a second value there is no override at all, so Slack then follows the default access.
 */
function policy(default_access: AccessLevel, slack?: AccessLevel): RestrictionPolicyBody {
  const system_overrides = slack ? [{ system: "slack", access: slack, resource_overrides: [] }] : [];
  return { version: 1, default_access, system_overrides };
}

/**
 * Each person asks for their own policy here, which needs no admin rights.
 */
async function effectivePolicyOf(userId: string) {
  const { data } = await service
    .as(userId)
    .GET("/users/{user_id}/effective_restriction_policy", { params: { path: { user_id: userId } } });
  return data?.data;
}

test("a group's values replace the organisation's, and of two groups the more open one counts", async () => {
  // Null means that no policy applies yet. This has to be asked before the changes below.
  expect(await effectivePolicyOf("user_jonas")).toBeNull();
  const ana = service.as("user_ana");
  // The organisation closes everything but opens Slack fully. The groups do the opposite, so the
  // results show whether group values replace these or are added to them.
  await ana.PATCH("/restrictions/organization", { body: { policy: policy("no_access", "full_access") } });
  const restrict = (group_id: string, body: RestrictionPolicyBody) =>
    ana.PATCH("/groups/{group_id}", { params: { path: { group_id } }, body: { policy: body } });
  // For somebody in both groups the defaults read_only and full_access give full_access, with only
  // the Berlin group as its source. The two Slack lists are joined into both tools, with two
  // sources. The organisation's full access to Slack no longer counts.
  await restrict("group_engineering", policy("read_only", ["slack_post_message"]));
  await restrict("group_everyone_berlin", policy("full_access", ["slack_add_reaction"]));

  // In both groups.
  expect(await effectivePolicyOf("user_jonas")).toMatchObject({
    default_access: {
      value: "full_access",
      sources: [{ source: { kind: "user_group", name: "Berlin office" } }],
    },
    system_overrides: [
      { key: "network", access: { value: "org_default" } },
      { key: "secrets", access: { value: "no_access" } },
      {
        key: "slack",
        access: { value: [{ label: "Post messages" }, { label: "Add reactions" }], sources: [{}, {}] },
      },
    ],
  });
  // In neither.
  expect(await effectivePolicyOf("user_ana")).toMatchObject({
    default_access: { value: "no_access", sources: [{ source: { kind: "organization" } }] },
    system_overrides: [
      { key: "network" },
      { key: "secrets" },
      { key: "slack", access: { value: "full_access" } },
    ],
  });
});

test("channels of one name tell in which workspace they lie, where they are chosen and afterwards", async () => {
  // The keys end the ids of two Slack connections; the values are the workspace names expected in
  // the labels.
  const places = { slack: "Northwind", support_slack: "Northwind Support" };
  for (const place of Object.keys(places)) {
    const installation_id = `connection_northwind_${place}`;
    const about = {
      organization_id: "org_northwind",
      type: "slack_channel",
      name: "tea-break",
      url: "",
    } as const;
    // Put into the store directly, with nothing but id and installation differing, so only the
    // workspace can tell the two apart.
    channels(service.store).put({ id: `slack_channel_tea_${place}`, installation_id, ...about });
  }
  const ana = service.as("user_ana");
  const found = await ana.GET("/restrictions/resources/{system}/{resource_type}", {
    params: { path: { system: "slack", resource_type: "channel" }, query: { query: "tea-break" } },
  });
  const labels = found.data?.data.map(({ label }) => label);
  // Expects "tea-break · Northwind" and then "tea-break · Northwind Support", in the order in
  // which the channels were put.
  expect(labels).toEqual(Object.values(places).map((name) => `tea-break · ${name}`));
  // A policy keeps only the id of a channel. The label found from that id later must be the one
  // shown when choosing.
  const chosen = (found.data?.data ?? []).map(({ key }) =>
    resourceLabel(service.store, "org_northwind", { resource_id: key }),
  );
  expect(chosen).toEqual(labels);
});

test("members neither change restrictions nor read those of others", async () => {
  const ben = service.as("user_ben");
  const change = await ben.PATCH("/restrictions/organization", { body: { policy: null } });
  expect(change.error?.status_code).toBe(403);
  // Both belong to one organisation, hence 403. For somebody from elsewhere the handler answers
  // 404 before it looks at rights.
  const other = await ben.GET("/users/{user_id}/effective_restriction_policy", {
    params: { path: { user_id: "user_ana" } },
  });
  expect(other.error?.status_code).toBe(403);
});

test("apps that only others have connected can be restricted, too", async () => {
  const { data } = await service.as("user_ana").GET("/restrictions/schema");
  // Made into a map from key to flag, so that the checks don't depend on the order of the systems.
  const connected = Object.fromEntries(
    data?.data.systems.map(({ key, connected }) => [key, connected]) ?? [],
  );
  // A false flag still means that the system is listed: figma can be restricted although the
  // person asking hasn't connected it. A system that can't be chosen is missing altogether.
  expect(connected).toMatchObject({ network: true, slack: true, sentry: true, figma: false });
  // Nobody at Northwind has it.
  expect(connected).not.toHaveProperty("asana");
});

test("channels can be restricted one by one, or all of a kind", async () => {
  const { data } = await service.as("user_ana").GET("/restrictions/resources/{system}/{resource_type}", {
    params: { path: { system: "slack", resource_type: "channel" }, query: { query: "public" } },
  });
  // toMatchObject also compares the length of arrays, so no single channel may come along. The
  // search reads labels, not the kind of a channel.
  expect(data?.data).toMatchObject([{ key: "public_channels", label: "All public channels" }]);
});

test("a policy that names another organisation's things doesn't tell what they are called", async () => {
  // The same body is sent by people of two organisations, but the secret belongs to the first one
  // only.
  const restricted: RestrictionPolicyBody = {
    ...policy("read_only"),
    system_overrides: [
      {
        system: "secrets",
        access: "no_access",
        resource_overrides: [
          { resource_type: "secret", resource_id: "secret_deploy_token", access: "full_access" },
        ],
      },
    ],
  };
  const named = async (personId: string) => {
    const client = service.as(personId);
    const { data } = await client.PATCH("/restrictions/organization", { body: { policy: restricted } });
    // A label of null differs from undefined, which any missing step in this chain would give. So
    // toBeNull also shows that the override itself was kept and answered.
    return data?.data.policy?.system_overrides?.[0]?.resource_overrides?.[0]?.resource_label;
  };
  expect(await named("user_ana")).toBe("DEPLOY_TOKEN");
  expect(await named("user_halden_1")).toBeNull();
});
