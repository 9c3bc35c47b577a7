/*
 * Holds the texts of the security settings as plain data: for each setting an id, a label and, for
 * most, a description, with further words for the search. The ids do double duty, since
 * settingsAnchorId turns them into the id of an element and the fragment of a link. "security.sso"
 * becomes "setting-security.sso", so renaming an id breaks links that were made with it. Labels
 * needn't be unique or clear alone: "Name", "Role" and "Title" rely on their keywords to be found
 * under SCIM.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * Each id is "security." and the key in kebab case, as allowMemberInvites has
 * "security.allow-member-invites"; keep to that when adding one. With satisfies the object keeps
 * its own keys, so code can name an entry such as scimRole and a misspelled key doesn't compile.
 * An annotation as a Record of strings would let it through.
 */
export const securitySettingsSearchEntries = {
  domains: {
    id: "security.domains",
    label: "Domains",
    description: "Verified domains tell who belongs to your organization.",
    keywords: ["verify", "dns"],
  },
  allowMemberInvites: {
    id: "security.allow-member-invites",
    label: "Allow members to invite",
    description: "Let everybody invite people, not only admins.",
    keywords: ["join policy"],
  },
  allowExternalDomainInvites: {
    id: "security.allow-external-domain-invites",
    label: "Allow external domain invites",
    description: "Let people be invited whose addresses are of other domains.",
    keywords: ["join policy"],
  },
  automaticMembership: {
    id: "security.automatic-membership",
    label: "Automatic membership",
    description: "Choose who joins without an invitation.",
    keywords: ["join policy"],
  },
  slackDomainMembership: {
    id: "security.slack-domain-membership",
    label: "Domain-based automatic membership via Slack",
    description: "Allow Slack users with email addresses matching a verified domain to join automatically.",
    keywords: ["join policy"],
  },
  slackWorkspaceMembership: {
    id: "security.slack-workspace-membership",
    label: "Automatic membership for Slack workspace",
    keywords: ["join policy"],
  },
  linearMembership: {
    id: "security.linear-membership",
    label: "Automatic membership via Linear",
    description: "Allow people of your Linear workspace to join automatically.",
    keywords: ["join policy"],
  },
  microsoftTeamsMembership: {
    id: "security.microsoft-teams-membership",
    label: "Automatic membership via Microsoft Teams",
    description: "Allow people of your Microsoft Teams organization to join automatically.",
    keywords: ["join policy"],
  },
  emailMembership: {
    id: "security.email-membership",
    label: "Automatic membership via Email",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when emailing your organization's ingress email address.",
    keywords: ["join policy"],
  },
  accessMessage: {
    id: "security.access-message",
    label: "Message",
    description:
      "Shown as “A message from the administrators” to people who match your organization but are blocked by the join policies above. Don’t include secrets.",
    keywords: ["blocked", "contact"],
  },
  accessLink: {
    id: "security.access-link",
    label: "Access link",
    description: "Internal link where people can gain access to Korvel (optional).",
    keywords: ["blocked", "request"],
  },
  sso: {
    id: "security.sso",
    label: "Single Sign-On (SSO)",
    description: "Let people sign in with your identity provider.",
    keywords: ["saml", "oidc", "identity provider"],
  },
  scim: {
    id: "security.scim",
    label: "SCIM provisioning",
    description: "Keep members in step with your identity provider.",
    keywords: ["directory sync", "identity provider"],
  },
  scimName: {
    id: "security.scim-name",
    label: "Name",
    description:
      "Keep each member's first and last name in sync with your identity provider. Synced names can no longer be edited in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // Compares with true, so a value that is still undefined counts as no directories. The entry
    // for SCIM provisioning itself has no such condition, as it is what one needs before there is
    // a directory.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
  scimRole: {
    id: "security.scim-role",
    label: "Role",
    description:
      "Set each member's role from your identity provider's role mapping. Synced roles can no longer be changed in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // The same condition as for the name and the title. The three belong together, so change it in
    // all of them.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
  scimTitle: {
    id: "security.scim-title",
    label: "Title",
    description:
      "Keep each member's job title in sync with your identity provider. Synced titles can no longer be edited in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // Here too undefined gives false, not just a plain false.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
} satisfies Record<string, SettingsSearchEntry>;
