/*
 * Passes claims, results, cancellations and status waits for a computer request on to
 * service.desktopRequests, each together with the user's id and the chat id from the path.
 */
import { operations } from "./operations";

export const computerUse = operations({
  claimComputerUse({ user, path, body, service }) {
    const by = { userId: user.id, chatId: path.chat_id };
    return { data: service.desktopRequests.claim(path.computer_request_id, by, body) };
  },

  deliverComputerUseResult({ user, path, body, service }) {
    const by = { userId: user.id, chatId: path.chat_id };
    service.desktopRequests.deliver(path.computer_request_id, by, body);
    return { data: null };
  },

  cancelComputerUse({ user, path, body, service }) {
    const by = { userId: user.id, chatId: path.chat_id };
    service.desktopRequests.cancel(path.computer_request_id, by, body);
    return { data: null };
  },

  async awaitComputerUseStatus({ user, path, query, service, raw }) {
    const by = { userId: user.id, chatId: path.chat_id };
    // Without wait_seconds the wait is zero seconds; raw.signal goes along with it.
    const { wait_seconds: seconds = 0 } = query;
    const id = path.computer_request_id;
    return { data: { status: await service.desktopRequests.awaitStatus(id, by, seconds, raw.signal) } };
  },
});
