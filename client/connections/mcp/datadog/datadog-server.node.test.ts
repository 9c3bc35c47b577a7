/*
 * Checks how a Datadog form becomes a server: the defaults, a partial choice of tools, and a
 * region that isn't listed.
 */
import { expect, test } from "vitest";
import { toggled } from "@/client/kit/filters/selections";
import { allToolsets, datadogFormDefaults, datadogServer } from "./datadog-server";

test("Datadog's whole server is added unless a part of its tools is chosen", () => {
  const whole = datadogServer(datadogFormDefaults);
  expect(whole).toMatchObject({
    name: "Datadog US1",
    custom_headers: null,
    shared_with_org: true,
    listing_id: "datadog",
  });
  // No query string means that the server is added with its full set of tools.
  expect(whole?.url).not.toContain("?");

  // Leaving out one toolset is the largest choice that still counts as partial, so this tests the
  // upper edge.
  const [first = "", ...others] = allToolsets;
  const fewer = datadogServer({ ...datadogFormDefaults, region: "eu1", toolsets: others });
  expect(fewer?.name).toBe("Datadog EU1 (customized)");
  expect(fewer?.url).toMatch(new RegExp(`^https://mcp\\.datadoghq\\.eu/.*\\?toolsets=${others.join(",")}$`));
  expect(toggled(others, first)).toEqual([...others, first]);
  expect(datadogServer({ ...datadogFormDefaults, region: "nowhere" })).toBeUndefined();
});
