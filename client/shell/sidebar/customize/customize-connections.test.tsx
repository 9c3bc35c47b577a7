/*
 * Renders the two connection lists against faked service answers and compares the text of their
 * links. The five connections cover a personal one in trouble, three shared directly in different
 * states, and one shared through the org.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Connection } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CustomizeConnections } from "./customize-connections";

const ben = { id: "ben", full_name: "Ben Okafor" };

/**
 * A working connection unless told otherwise: the difference is spread last and so wins over the
 * defaults.
 */
function connection(name: string, difference: Partial<Connection> = {}): Connection {
  return { id: name, name, slug: name.toLowerCase(), enabled: true, connected: true, ...difference };
}

test("each connection says whose it is, or what keeps it from working", async () => {
  // Jira has two troubles at once, to pin down which one wins. Warehouse has no share, just an
  // owner id, so its owner's name has to come from the users request.
  fakeService({
    "GET /connections": {
      data: [
        connection("Linear", { should_reauthorize: true, connection_owner_id: "ana" }),
        connection("Slack", { share: { owner: ben, granted: true, available: true } }),
        connection("Sentry", { share: { owner: ben, granted: false, available: false } }),
        connection("Jira", {
          share: { owner: ben, granted: true, available: false },
          should_reauthorize: true,
        }),
        connection("Warehouse", { connection_owner_id: "ben" }),
      ],
    },
    "POST /users/by_ids": { data: [ben] },
  });
  await openView(
    <SidebarProvider>
      <CustomizeConnections path="/customize/connectors/linear" />
    </SidebarProvider>,
    { user: {} },
  );
  const names = (label: string) =>
    page
      .getByRole("list", { name: label })
      .getByRole("link")
      .elements()
      .map((link) => link.textContent);
  await expect.poll(() => names("Connected")).toEqual(["LinearNeeds reconnecting"]);
  // The answers arrive later, hence the polling. The expected order is alphabetical, unlike the
  // order served, and the single B is the avatar's fallback letter.
  await expect
    .poll(() => names("Shared with you"))
    .toEqual([
      "JiraUnavailable",
      "SentryNo longer shared",
      "SlackBShared by Ben Okafor",
      "WarehouseBShared with the org by Ben Okafor",
    ]);
});
