import { apiClient } from "@/client/core/api/api-client";
import { stopTracks } from "@/client/things/dictation/microphone-recording";

const START_FAILED = "Failed to start Realtime voice chat";
/** The offer goes out once, with all the ways to this page that were found by then. */
const GATHERING_MS = 2000;

interface RealtimeCallOptions {
  readonly chatId: string;
  readonly onOpen: () => void;
  readonly onMessage: (data: unknown) => void;
  readonly onLost: () => void;
}

/** A call with the voice service: the microphone goes up, its voice comes down, and events travel beside them. */
export class RealtimeCall {
  readonly #connection = new RTCPeerConnection();
  readonly #voice = document.createElement("audio");
  readonly #ending = new AbortController();
  readonly #options: RealtimeCallOptions;
  #channel: RTCDataChannel | undefined;
  #microphone: MediaStream | undefined;

  constructor(options: RealtimeCallOptions) {
    this.#options = options;
    this.#voice.autoplay = true;
    this.#voice.hidden = true;
    document.body.append(this.#voice);
    this.#connection.ontrack = ({ streams }) => {
      this.#voice.srcObject = streams[0] ?? null;
    };
    this.#connection.onconnectionstatechange = () => {
      if (this.#connection.connectionState === "failed") options.onLost();
    };
  }

  /** Fails when the call was ended meanwhile. */
  async start(): Promise<void> {
    const microphone = await navigator.mediaDevices.getUserMedia({
      audio: { echoCancellation: true, noiseSuppression: true },
    });
    this.#microphone = microphone;
    // Granted too late: it must not stay open.
    if (this.#ending.signal.aborted) stopTracks(microphone);
    this.#ending.signal.throwIfAborted();
    for (const track of microphone.getAudioTracks()) this.#connection.addTrack(track, microphone);

    this.#channel = this.#connection.createDataChannel("oai-events");
    this.#channel.onopen = this.#options.onOpen;
    this.#channel.onmessage = ({ data }) => this.#options.onMessage(data);

    await this.#connection.setLocalDescription(await this.#connection.createOffer());
    await this.#gathered();
    this.#ending.signal.throwIfAborted();
    const sdp = this.#connection.localDescription?.sdp;
    if (!sdp) throw new Error("Failed to create Realtime voice offer");

    const { data } = await apiClient.POST("/ai_resources/openai/realtime/calls", {
      body: { chat_id: this.#options.chatId, sdp },
      signal: this.#ending.signal,
    });
    this.#ending.signal.throwIfAborted();
    if (!data) throw new Error(START_FAILED);
    await this.#connection.setRemoteDescription({ type: "answer", sdp: data.data.sdp });
  }

  /** Events that come while the channel isn't open are dropped. */
  send(event: object): void {
    if (this.#channel?.readyState === "open") this.#channel.send(JSON.stringify(event));
  }

  end(): void {
    this.#ending.abort();
    this.#channel?.close();
    this.#connection.close();
    if (this.#microphone) stopTracks(this.#microphone);
    this.#voice.remove();
  }

  #gathered(): Promise<void> {
    return new Promise((resolve) => {
      const look = () => {
        if (this.#connection.iceGatheringState === "complete") resolve();
      };
      this.#connection.addEventListener("icegatheringstatechange", look);
      setTimeout(resolve, GATHERING_MS);
      look();
    });
  }
}
