import { actionItems } from "./action-items";
import { apps } from "./apps";
import { audit } from "./audit";
import { automationOperations } from "./automations";
import { bots } from "./bots";
import { calendarEventOperations } from "./calendar-events";
import { calendars } from "./calendars";
import { canvasAdmin } from "./canvas-admin";
import { canvasAttachments } from "./canvas-attachments";
import { canvasCopies } from "./canvas-copies";
import { canvasHistory } from "./canvas-history";
import { canvasMentions } from "./canvas-mentions";
import { canvasSuggestions } from "./canvas-suggestions";
import { canvases } from "./canvases";
import { channels } from "./channels";
import { chatMessages } from "./chat-messages";
import { chatQueue } from "./chat-queue";
import { chatReactions } from "./chat-reactions";
import { chats } from "./chats";
import { computerUse } from "./computer-use";
import { connectionShares } from "./connection-shares";
import { connections } from "./connections";
import { connectorSettings } from "./connector-settings";
import { dataRows } from "./data-rows";
import { dataStores } from "./data-stores";
import { exports } from "./exports";
import { features } from "./features";
import { feed } from "./feed";
import { feedback } from "./feedback";
import { files } from "./files";
import { folderResources } from "./folder-resources";
import { folderSynthesis } from "./folder-synthesis";
import { folders } from "./folders";
import { frontmatter } from "./frontmatter";
import { groups } from "./groups";
import { identity } from "./identity";
import { invitationOperations } from "./invitations";
import { marketplace } from "./marketplace";
import { mcpServers } from "./mcp-servers";
import { meetingImports } from "./meeting-imports";
import { models } from "./models";
import { network } from "./network";
import { notificationSubscriptions } from "./notification-subscriptions";
import { notifications } from "./notifications";
import { onboarding } from "./onboarding";
import type { OperationHandlers } from "./operations";
import { orgConnections } from "./org-connections";
import { organization } from "./organization";
import { people } from "./people";
import { pins } from "./pins";
import { recordings } from "./recordings";
import { resourceOptions } from "./resource-options";
import { restrictions } from "./restrictions";
import { savedCanvasListViews } from "./saved-canvas-list-views";
import { secrets } from "./secrets";
import { signIn } from "./sign-in";
import { skills } from "./skills";
import { speech } from "./speech";
import { usage } from "./usage";
import { userEvents } from "./user-events";
import { voice } from "./voice";
import { wiki } from "./wiki";

/** Every operation that is built, one line an area. */
export const handlers: OperationHandlers = {
  ...actionItems,
  ...apps,
  ...audit,
  ...automationOperations,
  ...bots,
  ...calendarEventOperations,
  ...calendars,
  ...canvasAdmin,
  ...canvasAttachments,
  ...canvasCopies,
  ...canvasHistory,
  ...canvasMentions,
  ...canvasSuggestions,
  ...canvases,
  ...channels,
  ...chatMessages,
  ...chatQueue,
  ...chatReactions,
  ...chats,
  ...computerUse,
  ...connectionShares,
  ...connections,
  ...connectorSettings,
  ...dataRows,
  ...dataStores,
  ...exports,
  ...features,
  ...feed,
  ...feedback,
  ...files,
  ...folderResources,
  ...folderSynthesis,
  ...folders,
  ...frontmatter,
  ...groups,
  ...identity,
  ...invitationOperations,
  ...marketplace,
  ...mcpServers,
  ...meetingImports,
  ...models,
  ...network,
  ...notificationSubscriptions,
  ...notifications,
  ...onboarding,
  ...orgConnections,
  ...organization,
  ...people,
  ...pins,
  ...recordings,
  ...resourceOptions,
  ...restrictions,
  ...savedCanvasListViews,
  ...secrets,
  ...signIn,
  ...speech,
  ...skills,
  ...usage,
  ...userEvents,
  ...voice,
  ...wiki,
};
