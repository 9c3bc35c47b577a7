/*
 * Feeds one client's stream from three sources that share the same `send`: the user's own events,
 * library changes and changed answers. The function given to the session stream subscribes to all
 * three and returns the one that ends them.
 */
import { onAnswerChange } from "../rights/answer-changes";
import { onLibraryChange } from "../rights/library-changes";
import { sessionStream } from "../streams/session-stream";
import { operations } from "./operations";
import { clientSessionId, takesDesktopRequests } from "./request-origin";

export const userEvents = operations({
  streamUserEvents(request) {
    const { user, query, store, service, raw } = request;
    const isReader = () => true;
    const isDesktop = takesDesktopRequests(raw.headers);
    return sessionStream(request, isReader, ({ send }) => {
      // Holds `false` for a client that takes no desktop requests, so the cleanup calls
      // `endClient` only where a client was added.
      const endClient = isDesktop && service.desktopRequests.addClient(user.id);
      // Following begins from `query.after`; a `computer_use_requested` event is passed on only to
      // a client that takes desktop requests.
      const endFollowing = service.userEvents.follow(user.id, query.after, (event) => {
        if (isDesktop || event.event !== "computer_use_requested") send(event);
      });
      // Not kept for who was away: they read everything anew.
      const onlooker = { userId: user.id, clientSessionId: clientSessionId(raw.headers) };
      const endWatching = onLibraryChange(store, onlooker, (folder_ids) =>
        send({ event: "library_changed", ...(folder_ids && { data: { folder_ids } }) }),
      );
      const endWatchingAnswers = onAnswerChange(store, onlooker, (refresh_keys) =>
        send({ event: "answers_changed", data: { refresh_keys } }),
      );
      return () => {
        endFollowing();
        endWatching();
        endWatchingAnswers();
        if (endClient) endClient();
      };
    });
  },
});
