import { eventStream } from "../streams/event-stream";
import { operations } from "./operations";

export const userEvents = operations({
  streamUserEvents: ({ user, query, service, headers }) =>
    eventStream((stream) => service.userEvents.follow(user.id, query.after, stream.send), headers),
});
