/*
 * Answers the offer of a chat's voice call, through the relay when an OpenAI key is set and
 * through the service's own `answerCall` otherwise.
 */
import { ServiceError } from "../contract/service-error";
import { chatFor } from "../rights/chats";
import { relayCall } from "../voice/relay-call";
import { operations } from "./operations";

const MAX_OFFER_BYTES = 100 * 1024;

export const voice = operations({
  async createRealtimeCall({ body: { chat_id, sdp: offer }, store, user, service }) {
    // Bytes are counted, not characters: 102,400 still pass, one more is refused.
    if (Buffer.byteLength(offer) > MAX_OFFER_BYTES) throw new ServiceError(413, "This offer is too long.");
    chatFor(store, user, chat_id);
    const key = process.env.OPENAI_API_KEY;
    const sdp = await (key ? relayCall({ key, offer }) : service.answerCall(offer));
    if (!sdp) throw new ServiceError(422, "This isn't the offer of a call.");
    return { data: { sdp } };
  },
});
