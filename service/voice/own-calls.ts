import type { RTCPeerConnection } from "werift";
import { LOOPBACK } from "../gateway/listen";
import { Talk } from "./talk";
import { readTelephoneSound, TELEPHONE_RATE, writeTelephoneSound } from "./telephone-sound";

const PACKET_MS = 20;
const PACKET_SAMPLES = (TELEPHONE_RATE * PACKET_MS) / 1000;
const TELEPHONE_CODEC = { mimeType: "audio/PCMU", clockRate: TELEPHONE_RATE, channels: 1, payloadType: 0 };
/** Sound, and events beside it. */
const PARTS = ["audio", "application"];
/** Who hasn't come by then won't come any more. */
const CONNECTING_MS = 20_000;

type WebRtc = typeof import("werift");

/** Calls that the service answers itself, where no provider does. */
export interface VoiceCalls {
  /** Takes a page's offer and gives the answer to it; nothing if it is no offer. */
  answer(offer: string): Promise<string | undefined>;
  stop(): Promise<void>;
}

export function createVoiceCalls(): VoiceCalls {
  const open = new Set<RTCPeerConnection>();
  const end = async (peer: RTCPeerConnection) => {
    if (open.delete(peer)) await peer.close();
  };
  return {
    async answer(offer) {
      const webrtc = await import("werift");
      const peer = new webrtc.RTCPeerConnection({
        codecs: { audio: [new webrtc.RTCRtpCodecParameters(TELEPHONE_CODEC)], video: [] },
        // Only pages of this machine call, and they are found without anybody's help.
        iceServers: [],
        iceInterfaceAddresses: { udp4: LOOPBACK },
        iceAdditionalHostAddresses: [LOOPBACK],
        iceUseIpv4: false,
        iceUseIpv6: false,
      });
      open.add(peer);
      peer.connectionStateChange.subscribe((state) => {
        if (state === "disconnected" || state === "failed" || state === "closed") void end(peer);
      });
      setTimeout(() => {
        if (peer.connectionState !== "connected") void end(peer);
      }, CONNECTING_MS).unref();
      try {
        if (!PARTS.every((part) => offer.includes(`\nm=${part} `))) throw new Error("A part is missing.");
        talkOver(peer, webrtc);
        await peer.setRemoteDescription({ type: "offer", sdp: offer });
        await peer.setLocalDescription(await peer.createAnswer());
        if (!peer.localDescription) throw new Error("There is no answer.");
        return peer.localDescription.sdp;
      } catch {
        await end(peer);
        return undefined;
      }
    },
    async stop() {
      await Promise.all([...open].map(end));
    },
  };
}

function talkOver(peer: RTCPeerConnection, { MediaStream, RtpHeader, RtpPacket }: WebRtc): void {
  // Pages play the stream that a track belongs to.
  const { sender } = peer.addTransceiver("audio", { direction: "sendrecv", streams: [new MediaStream()] });
  let talk: Talk | undefined;

  peer.onDataChannel.subscribe((channel) => {
    const send = (event: object) => {
      if (channel.readyState === "open") channel.send(JSON.stringify(event));
    };
    // Browsers take one early packet for a repetition of the handshake, and get it a second later. No word waits so.
    channel.stateChanged.subscribe(() => {
      for (const type of ["session.created", "session.updated"]) send({ type });
    });
    const current = new Talk(send);
    channel.onMessage.subscribe((data) => current.handle(String(data)));
    talk = current;
  });
  peer.onTrack.subscribe((track) => {
    track.onReceiveRtp.subscribe(({ payload }) => talk?.hear(readTelephoneSound(payload)));
  });

  const start = performance.now();
  let packets = 0;
  const clock = setInterval(() => {
    if (peer.connectionState === "closed") clearInterval(clock);
    // A busy machine rings late, and the voice must not fall behind.
    while (talk && packets * PACKET_MS < performance.now() - start) {
      const header = new RtpHeader({ sequenceNumber: packets & 0xffff, timestamp: packets * PACKET_SAMPLES });
      const payload = writeTelephoneSound(talk.speak(PACKET_SAMPLES));
      packets += 1;
      // What doesn't arrive isn't heard; the connection's state tells when nothing does.
      sender.sendRtp(new RtpPacket(header, payload)).catch(() => {});
    }
  }, PACKET_MS);
}
