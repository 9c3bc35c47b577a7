import { forbidden } from "../contract/service-error";
import type { Person } from "../records/people";

/** Refuses members. `task` ends the sentence that they read: "Only admins can …". */
export function checkIsAdmin({ role }: Person, task: string): void {
  if (role !== "admin") throw forbidden(`Only admins can ${task}`);
}
