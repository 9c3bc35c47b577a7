import { useNavigate, useSearch } from "@tanstack/react-router";
import type { MeetingsSearch } from "./meetings-search";

/** What the address of the page says. It changes in place: the way back leads out of the page. */
export function useMeetingsSearch() {
  const navigate = useNavigate();
  const search: MeetingsSearch = useSearch({ strict: false });
  return {
    search,
    changeSearch: (change: MeetingsSearch) =>
      void navigate({ to: "/meetings", search: { ...search, ...change }, replace: true }),
  };
}
