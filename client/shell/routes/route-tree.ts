import { agentRoute } from "./agents/agent";
import { agentsRoute } from "./agents/agents";
import { automationAddressRoute } from "./agents/automation";
import { marketplaceRoute } from "./agents/marketplace";
import { marketplaceReviewsRoute } from "./agents/marketplace-reviews";
import { agentPullRequestsRoute } from "./agents/pull-requests";
import { runsRoute } from "./agents/runs";
import { appRoute } from "./apps/app";
import { appsRoute } from "./apps/apps";
import { automationRoute } from "./canvas/automation";
import { canvasRoute } from "./canvas/canvas";
import { oldCanvasRoute } from "./canvas/old-canvas";
import { shortCanvasRoute } from "./canvas/short-canvas";
import { titledCanvasRoute } from "./canvas/titled-canvas";
import { customizeChannelRoute } from "./customize/channel";
import { customizeChannelsRoute } from "./customize/channels";
import { customizeConnectorRoute } from "./customize/connector";
import { customizeConnectorsRoute } from "./customize/connectors";
import { customizeRoute } from "./customize/customize";
import { customizeSkillsRoute } from "./customize/skills";
import { homeRoute } from "./home/home";
import { administrationRoute } from "./layouts/administration";
import { authenticatedRoute } from "./layouts/authenticated";
import { rootRoute } from "./layouts/root";
import { staffRoute } from "./layouts/staff";
import { canvasesRoute } from "./library/canvases";
import { folderRoute } from "./library/folder";
import { foldersRoute } from "./library/folders";
import { libraryRoute } from "./library/library";
import { memosRoute } from "./library/memos";
import { projectRoute } from "./library/project";
import { wikiRoute } from "./library/wiki";
import { meetingsRoute } from "./meetings/meetings";
import { chatPlatformRoute } from "./onboarding/chat-platform";
import { onboardingConnectRoute } from "./onboarding/connect";
import { createOrganizationRoute } from "./onboarding/create-organization";
import { onboardingDownloadRoute } from "./onboarding/download";
import { onboardingFinalRoute } from "./onboarding/final";
import { inviteCoworkersRoute } from "./onboarding/invite-coworkers";
import { onboardingRoute } from "./onboarding/onboarding";
import { onboardingPermissionsRoute } from "./onboarding/permissions";
import { onboardingProfileRoute } from "./onboarding/profile";
import { onboardingReadyRoute } from "./onboarding/ready";
import { slackChannelsRoute } from "./onboarding/slack-channels";
import { teamsSetupRoute } from "./onboarding/teams-setup";
import { personRoute } from "./people/person";
import { aboutRoute } from "./settings/about";
import { appSettingsRoute } from "./settings/account/app";
import { accountConnectionsRoute } from "./settings/account/connections";
import { notificationSettingsRoute } from "./settings/account/notifications";
import { profileSettingsRoute } from "./settings/account/profile";
import { adminConnectionsRoute } from "./settings/admin/connections";
import { adminExportsRoute } from "./settings/admin/exports";
import { orgAuditLogRoute } from "./settings/org/audit-log";
import { orgBotsRoute } from "./settings/org/bots";
import { orgChannelsRoute } from "./settings/org/channels";
import { orgComputerRoute } from "./settings/org/computer";
import { orgConnectionsRoute } from "./settings/org/connections";
import { orgDetailsRoute } from "./settings/org/details";
import { orgGroupsRoute } from "./settings/org/groups";
import { meetingImportRoute } from "./settings/org/meeting-import";
import { meetingImportsRoute } from "./settings/org/meeting-imports";
import { orgMembersRoute } from "./settings/org/members";
import { orgModelsRoute } from "./settings/org/models";
import { orgNetworkRoute } from "./settings/org/network";
import { orgRestrictionsRoute } from "./settings/org/restrictions";
import { orgSecretRoute } from "./settings/org/secret";
import { orgSecretsRoute } from "./settings/org/secrets";
import { orgSecurityRoute } from "./settings/org/security";
import { orgUsageRoute } from "./settings/org/usage";
import { settingsRoute } from "./settings/settings";
import { builtinSkillRoute } from "./skills/builtin-skill";
import { skillsRoute } from "./skills/skills";
import { pullRequestsRoute } from "./spaces/pull-requests";
import { debugRoute } from "./staff/debug";
import { authCallbackRoute } from "./start/auth-callback";
import { forceUpgradeRoute } from "./start/force-upgrade";
import { startRoute } from "./start/start";

/** Every address of the main window. */
export const routeTree = rootRoute.addChildren([
  automationRoute,
  canvasRoute.addChildren([titledCanvasRoute]),
  oldCanvasRoute,
  shortCanvasRoute,
  authenticatedRoute.addChildren([
    agentRoute,
    agentsRoute,
    automationAddressRoute,
    marketplaceReviewsRoute,
    marketplaceRoute,
    agentPullRequestsRoute,
    runsRoute,
    appRoute,
    appsRoute,
    customizeChannelRoute,
    customizeChannelsRoute,
    customizeConnectorRoute,
    customizeConnectorsRoute,
    customizeRoute,
    customizeSkillsRoute,
    homeRoute,
    administrationRoute.addChildren([adminConnectionsRoute, adminExportsRoute]),
    canvasesRoute,
    folderRoute,
    foldersRoute,
    libraryRoute,
    memosRoute,
    wikiRoute,
    meetingsRoute,
    chatPlatformRoute,
    onboardingConnectRoute,
    createOrganizationRoute,
    onboardingDownloadRoute,
    onboardingFinalRoute,
    inviteCoworkersRoute,
    onboardingRoute,
    onboardingPermissionsRoute,
    onboardingProfileRoute,
    onboardingReadyRoute,
    slackChannelsRoute,
    teamsSetupRoute,
    personRoute,
    aboutRoute,
    appSettingsRoute,
    accountConnectionsRoute,
    notificationSettingsRoute,
    profileSettingsRoute,
    orgAuditLogRoute,
    orgBotsRoute,
    orgChannelsRoute,
    orgComputerRoute,
    orgConnectionsRoute,
    orgDetailsRoute,
    orgGroupsRoute,
    meetingImportsRoute.addChildren([meetingImportRoute]),
    orgMembersRoute,
    orgModelsRoute,
    orgNetworkRoute,
    orgRestrictionsRoute,
    orgSecretsRoute.addChildren([orgSecretRoute]),
    orgSecurityRoute,
    orgUsageRoute,
    settingsRoute,
    builtinSkillRoute,
    skillsRoute,
    pullRequestsRoute,
  ]),
  staffRoute.addChildren([debugRoute]),
  projectRoute,
  authCallbackRoute,
  forceUpgradeRoute,
  startRoute,
]);
