import { sessionStream } from "../streams/session-stream";
import { operations } from "./operations";
import { takesDesktopRequests } from "./request-origin";

export const userEvents = operations({
  streamUserEvents(request) {
    const { user, query, service, raw } = request;
    const isReader = () => true;
    const isDesktop = takesDesktopRequests(raw.headers);
    return sessionStream(request, isReader, ({ send }) => {
      const endClient = isDesktop && service.desktopRequests.addClient(user.id);
      const endFollowing = service.userEvents.follow(user.id, query.after, (event) => {
        if (isDesktop || event.event !== "computer_use_requested") send(event);
      });
      return () => {
        endFollowing();
        if (endClient) endClient();
      };
    });
  },
});
