import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const orgMembersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/members",
  validateSearch: ({ invite }: RawSearch) => checked({ invite: isOn(invite) }),
  staticData: { placeholder: "Members" },
  component: PlaceholderPage,
});
