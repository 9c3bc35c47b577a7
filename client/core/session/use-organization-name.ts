import { useSession } from "./session";

/** What the signed-in person's organisation is called inside a sentence. */
export function useOrganizationName(): string {
  return useSession().user?.organization?.name || "your organization";
}
