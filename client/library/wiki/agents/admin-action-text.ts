interface Reader {
  readonly isAdmin: boolean;
  readonly hasJournalFeature: boolean;
}

/** A sentence that asks admins to do something, as it reads for others. */
export function adminActionText({ isAdmin, hasJournalFeature }: Reader, adminAction: string): string {
  if (!hasJournalFeature) return "Wiki Maintainer isn't available in your organization yet.";
  if (isAdmin) return adminAction;
  return `Ask an admin to ${adminAction.charAt(0).toLowerCase()}${adminAction.slice(1)}`;
}
