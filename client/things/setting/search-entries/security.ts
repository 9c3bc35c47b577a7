/*
 * Describes the settings for joining, signing in and directory sync as constant data, with the
 * words under which search finds them. Many entries share the keyword "join policy", so one search
 * can bring up the whole group of membership rules. The three entries for synced name, role and
 * title also depend on the context: they appear only when it says that the organization has
 * directories. That answer has to be put into the context by the caller, since
 * buildSettingsVisibilityContext leaves it out.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * Labels such as "Name", "Role" and "Title" are short because they are read next to their page's
 * other settings. In search they would be hard to tell apart, so their keywords add "SCIM" and
 * "sync from directory". The ids carry the prefix too: "security.scim-title" stays distinct from
 * "profile.title", and so do the anchors made from them.
 */
export const securitySettingsSearchEntries = {
  domains: {
    id: "security.domains",
    label: "Domains",
    description: "Verified domains control how people join your organization.",
    keywords: ["domain verification", "add domain", "remove domain"],
  },
  allowMemberInvites: {
    id: "security.allow-member-invites",
    label: "Allow members to invite",
    description: "Allow non-admin members to invite new members to the organization.",
    keywords: ["join policy"],
  },
  allowExternalDomainInvites: {
    id: "security.allow-external-domain-invites",
    label: "Allow external domain invites",
    description:
      "Allow users with email addresses outside the verified domain to be invited to the organization.",
    keywords: ["join policy"],
  },
  automaticMembership: {
    id: "security.automatic-membership",
    label: "Automatic membership",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when signing up.",
    keywords: ["join policy"],
  },
  slackDomainMembership: {
    id: "security.slack-domain-membership",
    label: "Domain-based automatic membership via Slack",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when interacting through a connected Slack workspace.",
    keywords: ["join policy"],
  },
  slackWorkspaceMembership: {
    id: "security.slack-workspace-membership",
    label: "Automatic membership for Slack workspace",
    keywords: ["join policy", "full Slack members"],
  },
  linearMembership: {
    id: "security.linear-membership",
    label: "Automatic membership via Linear",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when interacting through a connected Linear workspace.",
    keywords: ["join policy"],
  },
  microsoftTeamsMembership: {
    id: "security.microsoft-teams-membership",
    label: "Automatic membership via Microsoft Teams",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when interacting through a connected Microsoft Teams tenant.",
    keywords: ["join policy"],
  },
  emailMembership: {
    id: "security.email-membership",
    label: "Automatic membership via Email",
    description:
      "Allow users with email addresses matching a verified domain to automatically join the organization when emailing your organization's ingress email address.",
    keywords: ["join policy", "ingress email"],
  },
  accessMessage: {
    id: "security.access-message",
    label: "Message",
    description:
      "Shown as “A message from the administrators” to people who match your organization but are blocked by the join policies above. Don’t include secrets.",
    keywords: ["join instructions", "access"],
  },
  accessLink: {
    id: "security.access-link",
    label: "Access link",
    description: "Internal link where people can gain access to Korvel (optional).",
    keywords: ["join instructions"],
  },
  sso: {
    id: "security.sso",
    label: "Single Sign-On (SSO)",
    description: "Allow members to sign in using your identity provider.",
    keywords: ["configure SSO", "SAML", "authentication"],
  },
  scim: {
    id: "security.scim",
    label: "SCIM provisioning",
    description: "Automatically sync users and groups from your identity provider.",
    keywords: ["configure SCIM", "directory sync"],
  },
  scimName: {
    id: "security.scim-name",
    label: "Name",
    description:
      "Keep each member's first and last name in sync with your identity provider. Synced names can no longer be edited in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // The field is optional in the context. While it is undefined, for example because the
    // directories aren't known yet, the comparison gives false and the entry stays hidden rather
    // than appearing and vanishing again.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
  scimRole: {
    id: "security.scim-role",
    label: "Role",
    description:
      "Set each member's role from your identity provider's role mapping. Synced roles can no longer be changed in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // Same condition as for the synced name and title. The three belong together, so a change to
    // one rule should be made to the others, or search would offer only part of the group.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
  scimTitle: {
    id: "security.scim-title",
    label: "Title",
    description:
      "Keep each member's job title in sync with your identity provider. Synced titles can no longer be edited in Korvel.",
    keywords: ["SCIM", "sync from directory"],
    // Without a directory there is nothing to sync a title from, so both false and undefined hide
    // this entry.
    isVisible: ({ hasOrganizationDirectories }) => hasOrganizationDirectories === true,
  },
} satisfies Record<string, SettingsSearchEntry>;
