/*
 * Stores six invitations to Northwind in different states. Their times are kept as ages in hours
 * and counted back from the service's clock at the moment of seeding, so they look equally recent
 * whenever a store is set up.
 */
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type InvitationRecord, invitations } from "../records/invitations";
import { NORTHWIND } from "./northwind";

/**
 * Ages go from oldest to newest. An age of 73 puts updated_at three days and one hour before the
 * clock's time.
 */
const INVITATIONS: readonly (Pick<InvitationRecord, "email" | "role" | "state"> & { hoursAgo: number })[] = [
  { email: "kim.berger@halden-freight.example", role: "member", state: "pending", hoursAgo: 675 },
  { email: "lars.moen@northwind.example", role: "member", state: "revoked", hoursAgo: 387 },
  { email: "peter.novotny@northwind.example", role: "member", state: "accepted", hoursAgo: 310 },
  { email: "elif.aydin@northwind.example", role: "admin", state: "pending", hoursAgo: 170 },
  { email: "dana.levi@northwind.example", role: "member", state: "pending", hoursAgo: 73 },
  { email: "pavel.dvorak@northwind.example", role: "member", state: "pending", hoursAgo: 26 },
];

/** Some who were asked to join Northwind haven't answered yet. */
export function seedInvitations({ store, clock }: ServiceContext): void {
  for (const { hoursAgo, ...invitation } of INVITATIONS) {
    // Takes what stands before the first dot or @, so kim.berger@… gives "kim" and the id
    // invitation_kim. Two people with the same first name would end up with the same id, so first
    // names must differ within the list.
    const [handle] = invitation.email.split(/[.@]/);
    invitations(store).put({
      ...invitation,
      id: `invitation_${handle}`,
      organization_id: NORTHWIND,
      updated_at: new Date(clock.now() - hoursAgo * HOUR_MS).toISOString(),
    });
  }
}
