import { useEffect } from "react";
import type { UserAnswersChangedEvent, UserLibraryChangedEvent } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { isClientError } from "@/client/core/api/api-error";
import { appEvents } from "@/client/core/api/app-events";
import { openEventStream, SSEConnectionError, type StreamMessage } from "@/client/core/api/event-stream";
import { countOwnChanges, readOthersChange } from "@/client/core/api/own-changes";
import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { invalidateByRefreshKeys } from "@/client/core/queries/refresh-keys";
import { useSession } from "@/client/core/session/session";
import { refreshInbox } from "@/client/home/inbox/use-inbox";
import { syncChangedFolders } from "@/client/library/folders/model/sync-folder-list";

const FIRST_RETRY_MS = 1000;
const LONGEST_RETRY_MS = 10_000;
/** Until it hears of changes a window misses them. Within so short a time there is hardly one. */
const SHORT_WAIT_MS = 1000;

/** Shows at once what others change, and the same person in another window. Mounted once in a window. */
export function FollowOthersChanges() {
  const { user } = useSession();
  const userId = user?.id;
  useEffect(() => (userId ? followOthersChanges() : undefined), [userId]);
  return null;
}

function followOthersChanges(): () => void {
  let retry: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  const startedAt = performance.now();
  let isOver = false;
  let stream: Promise<AbortController>;

  const connectAgain = () => {
    if (isOver) return;
    // After an outage not every window should be back in the same moment.
    const wait = Math.min(FIRST_RETRY_MS * 2 ** failures, LONGEST_RETRY_MS) * (0.5 + Math.random() / 2);
    failures += 1;
    retry = setTimeout(connect, wait);
  };
  const connect = () => {
    stream = openEventStream({
      endpoint: "userEvents",
      params: {},
      onOpen() {
        failures = 0;
        // Nobody tells what happened meanwhile.
        if (performance.now() - startedAt > SHORT_WAIT_MS) readOthersChange(readAllAgain);
      },
      onMessage: (message) => readOthersChange(() => readChange(message)),
      onClose: connectAgain,
      onError(error) {
        // Who is refused is signed out. A service that fails, or has too much to do, is asked again.
        if (!(error instanceof SSEConnectionError && isClientError(error.cause))) connectAgain();
      },
    });
    stream.catch(connectAgain);
  };

  connect();
  return () => {
    isOver = true;
    clearTimeout(retry);
    stream.then(
      (controller) => controller.abort(),
      () => {
        // It never opened.
      },
    );
  };
}

function readChange({ event, data }: StreamMessage): void {
  if (event === "library_changed") void readChangedFolders(data);
  if (event === "answers_changed") readAnswersAgain(data);
  if (event === "inbox_changed") refreshInbox();
}

/** By folder, what was asked for last: an earlier answer that comes later is an old one. */
const lastAsked = new Map<string, readonly string[]>();

/** Only the folders that are named, if nothing else has changed: else every window would read everything at once. */
async function readChangedFolders(data: string): Promise<void> {
  const { folder_ids = [] } = (data ? JSON.parse(data) : {}) as NonNullable<UserLibraryChangedEvent["data"]>;
  if (folder_ids.length === 0) return readLibraryAgain();
  for (const id of folder_ids) lastAsked.set(id, folder_ids);
  const changesBefore = countOwnChanges();
  const answer = await apiClient
    .GET("/folders", { params: { query: { folder_ids } } })
    .catch(() => undefined);
  const folders = answer?.data?.data;
  const isComplete = folders?.length === folder_ids.length;
  if (!isComplete || countOwnChanges() !== changesBefore) return readLibraryAgain();
  const newest = folders.filter(({ id }) => lastAsked.get(id) === folder_ids);
  if (newest.length > 0) syncChangedFolders(appQueryClient, newest);
}

function readLibraryAgain(): void {
  lastAsked.clear();
  const keys = [
    apiQueryKey("get", "/folders"),
    apiQueryKey("get", "/folders/{folder_id}"),
    apiQueryKey("get", "/canvas/"),
    apiQueryKey("get", "/users/me/pinned-items"),
  ];
  for (const queryKey of keys) void appQueryClient.invalidateQueries({ queryKey });
}

function readAnswersAgain(data: string): void {
  const { refresh_keys } = JSON.parse(data) as UserAnswersChangedEvent["data"];
  void invalidateByRefreshKeys(appQueryClient, refresh_keys);
  if (refresh_keys.includes("/users/me")) appEvents.emit("user-changed");
}

/** But for files, which don't change under their address. */
function readAllAgain(): void {
  void appQueryClient.invalidateQueries({
    predicate: ({ queryKey: [method, path] }) => method === "get" && !String(path).startsWith("/files/"),
  });
  appEvents.emit("user-changed");
}
