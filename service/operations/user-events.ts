import { sessionStream } from "../streams/session-stream";
import { operations } from "./operations";

export const userEvents = operations({
  streamUserEvents(request) {
    const { user, query, service } = request;
    const isReader = () => true;
    return sessionStream(request, isReader, ({ send }) =>
      service.userEvents.follow(user.id, query.after, send),
    );
  },
});
