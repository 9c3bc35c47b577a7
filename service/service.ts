/*
 * Starts the whole service and returns it with a way to stop it. Two servers listen first, because
 * their ports are part of the addresses everything else is given; then the folder is locked, the
 * store opened and seeded, and the parts are built around one shared context. Some functions of
 * that context lead to parts that are created later, so the order of the steps matters throughout.
 * Stopping ends the background work first and releases the folder last.
 */
import { createServer } from "node:http";
import { resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { type Clock, systemClock } from "@/shared/clock";
import { resumeAgents } from "./action-items/agent-work";
import { watchChats } from "./assistant/watch-chats";
import { watchFailedRuns } from "./automations/failed-runs";
import { watchRunMessages } from "./automations/run-messages";
import { watchSchedules } from "./automations/schedules";
import { resumeRuns } from "./automations/start-run";
import { watchWeeklySyntheses } from "./automations/weekly-syntheses";
import { DesktopRequests } from "./computer-use/desktop-requests";
import type { ServiceContext } from "./context";
import { createDocumentServer } from "./documents/document-server";
import { createContentListener } from "./files/content-listener";
import { openFilesFolder } from "./files/files";
import { watchUnfinishedUploads } from "./files/unfinished-uploads";
import { answerAlone, type Listener } from "./gateway/answer-alone";
import { answerStreams } from "./gateway/answer-streams";
import { createGateway } from "./gateway/gateway";
import { close, listen } from "./gateway/listen";
import { createPerform } from "./gateway/run-operation";
import { acceptSockets } from "./gateway/sockets";
import { watchImports } from "./meeting-imports/import-runs";
import { builtPages } from "./pages/built-pages";
import type { Pages } from "./pages/pages";
import { sourcePages } from "./pages/source-pages";
import { canvasViews } from "./records/canvas-views";
import { canvases } from "./records/canvases";
import { readPlacesByFile } from "./records/file-places";
import { people } from "./records/people";
import { readPresetsOfOneAdmin } from "./records/preset-of-one-admin";
import { servedRelease } from "./releases/served-release";
import { fillCalendars } from "./samples/sample-events";
import { createSandboxes } from "./sandbox/sandboxes";
import { seed } from "./seeds";
import type { ServiceSettings } from "./settings";
import { acceptLiveSpeech } from "./speech/accept-live-speech";
import { watchTranscriptRetention } from "./speech/transcript-retention";
import { lockFolder } from "./store/lock-folder";
import { openStore } from "./store/store";
import { createUserEvents } from "./streams/user-events";
import { createOutage } from "./trial-desk/outage";
import { createTrialDesk } from "./trial-desk/trial-desk";
import { createCallsBeside } from "./voice/calls-beside";

export interface RunningService extends ServiceContext {
  stop(): Promise<void>;
}

interface Options extends ServiceSettings {
  /** Hold every answer against the contract; development does so anyway. */
  readonly checkAnswers?: boolean;
  /**
   * Left out, the system's clock is used.
   */
  readonly clock?: Clock;
}

const root = fileURLToPath(new URL("..", import.meta.url));

export async function startService(options: Options): Promise<RunningService> {
  const { port, development, clock = systemClock } = options;
  // The ports must be known before the rest can be built; who asks in the meantime waits for it.
  let open = (_: Listener) => {};
  const gateway = new Promise<Listener>((resolve) => {
    open = resolve;
  });
  // Requests that arrive early all wait for the same promise and go on once open() is called.
  const server = createServer(answerAlone(async (request, response) => (await gateway)(request, response)));
  const contentServer = createServer();
  const mainPort = await listen(server, port);
  // The content server takes the port after the main one, 5001 for 5000. With 0 it also gets 0, so
  // the system picks both. If it can't listen, the main server is closed before the error goes on.
  const contentPort = await listen(contentServer, port && port + 1).catch(async (error) => {
    await close(server);
    throw error;
  });

  const dataFolder = resolve(options.dataFolder);
  // Locked before the store is opened, since a fresh start would otherwise clear data that another
  // service is using. If the lock is refused, both ports are given back.
  let unlockFolder: () => void;
  try {
    unlockFolder = lockFolder(dataFolder);
  } catch (error) {
    await Promise.all([close(server), close(contentServer)]);
    throw error;
  }
  openFilesFolder(dataFolder, options);
  const store = openStore(dataFolder, { fresh: options.fresh });
  const voiceCalls = createCallsBeside();
  const userEvents = createUserEvents();
  const service: ServiceContext = {
    store,
    clock,
    dataFolder,
    address: `http://localhost:${mainPort}`,
    // Another name of this machine, so that the service's cookies don't go there either.
    contentAddress: `http://127.0.0.1:${contentPort}`,
    trialDesk: createTrialDesk(store),
    userEvents,
    desktopRequests: new DesktopRequests(userEvents),
    conversations: new Map(),
    // These functions only look up documents when they are called, and runCommand does the same
    // with sandboxes. Both constants are assigned further down, so a call before then throws.
    // Seeding in particular runs too early to use them.
    readCanvas: (id) => documents.readCanvas(id),
    readActionItem: (id) => documents.readActionItem(id),
    prepareReading: (id) => documents.prepareReading(id),
    prepareCanvas: (id) => documents.prepareCanvas(id),
    writeCanvas: (...text) => documents.writeCanvas(...text),
    editCanvas: (...text) => documents.editCanvas(...text),
    keepCanvasVersion: (...asked) => documents.keepVersion(...asked),
    perform: createPerform(() => service),
    runCommand: (request) => sandboxes.runCommand(request),
    answerCall: voiceCalls.answer,
  };
  // Seeds come first, so that the readers below find the records in a new folder too.
  await seed(service);
  readPresetsOfOneAdmin(store);
  readPlacesByFile(store);
  fillCalendars(service);

  // The release is looked up on each call, so a change at the trial desk counts without a restart.
  const versionOf = (url: string) => servedRelease(service.trialDesk.read(), url).version;
  const pages: Pages = development
    ? await sourcePages(root, server, mainPort, versionOf)
    : builtPages(resolve(root, "dist/pages"), versionOf);
  const outage = createOutage(service.trialDesk);
  // An explicit false wins even in development; only a missing value falls back to it.
  const checkAnswers = options.checkAnswers ?? development;
  const documents = createDocumentServer(service);
  const endWatchingChats = watchChats(service);
  const answer = createGateway(service, pages, outage, { checkAnswers });
  // Read by the first request that needs them, they would hold up everybody's.
  people(store).list();
  for (const records of [canvases, canvasViews]) records(store).prepare();
  // Waiting requests don't run at once but only after the current code has finished. As nothing
  // below awaits, sandboxes and sockets are ready by then. An await added between here and the
  // return would let requests in too early.
  open(answer);
  contentServer.on("request", answerAlone(createContentListener(service)));
  const sandboxes = createSandboxes(service, options);
  const endFailedRuns = watchFailedRuns(service);
  const endRunMessages = watchRunMessages(service);
  resumeRuns(service);
  resumeAgents(service);
  const endSchedules = watchSchedules(service);
  const endImports = watchImports(service);
  const endTranscriptRetention = watchTranscriptRetention(service);
  const endUnfinishedUploads = watchUnfinishedUploads(service);
  const endWeeklySyntheses = watchWeeklySyntheses(service);
  const cutLiveSpeech = acceptLiveSpeech(service, contentServer);
  const cutSockets = acceptSockets(service, server, {
    documents,
    sandboxes,
    outage,
    answerStream: answerStreams(service),
  });

  // The caller gets a copy of the context's fields plus stop(), while store, maps and the rest
  // stay shared.
  return {
    ...service,
    async stop() {
      // Whatever starts work by itself ends first, so that nothing new begins while the parts
      // below shut down.
      endWatchingChats();
      endSchedules();
      endFailedRuns();
      endRunMessages();
      endImports();
      endTranscriptRetention();
      endUnfinishedUploads();
      endWeeklySyntheses();
      for (const conversation of service.conversations.values()) conversation.close();
      service.desktopRequests.close();
      await pages.close();
      documents.stop();
      await voiceCalls.stop();
      await sandboxes.stop();
      // A Node server has only finished closing when its connections have ended, so the long-lived
      // ones are cut before.
      cutSockets();
      cutLiveSpeech();
      await Promise.all([close(server), close(contentServer)]);
      // The store closes after everything that may still write to it. The lock goes last, because
      // the next service may open the folder the moment it is free.
      store.close();
      unlockFolder();
    },
  };
}
