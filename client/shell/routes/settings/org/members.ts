/*
 * Registers the members page under the authenticated route, with two optional hints in its search.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, knownValue, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const orgMembersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/members",
  // The tab is matched against "invitees" alone; a further tab has to join this list before an
  // address can select it.
  validateSearch: ({ invite, tab }: RawSearch) =>
    checked({ invite: isOn(invite), tab: knownValue(tab, ["invitees"]) }),
  component: lazyPage(() => import("@/client/admin/people/members/members-page"), "MembersPage"),
});
