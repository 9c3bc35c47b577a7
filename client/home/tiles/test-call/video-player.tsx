import { useEffect, useEffectEvent, useRef } from "react";
import { env } from "@/shared/env/page-env";
import { hasVideoEnded, LISTENING, videoAddress } from "./video-messages";

/** The player hears nothing before its own script runs, and doesn't say when that is. */
const GREETING_INTERVAL_MS = 250;

interface VideoPlayerProps {
  readonly videoId: string;
  readonly onEnd: () => void;
}

/**
 * Plays a video of the public video site in a frame of that site: none of its code runs in the window, where it could
 * reach the desktop host.
 */
export function VideoPlayer({ videoId, onEnd }: VideoPlayerProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const address = videoAddress(env.VIDEO_SITE_BASE_URL, videoId, window.location.origin);
  const { origin } = new URL(address);

  const reportEnd = useEffectEvent(onEnd);
  useEffect(() => {
    const greet = () => frame.current?.contentWindow?.postMessage(LISTENING, origin);
    const greeting = setInterval(greet, GREETING_INTERVAL_MS);
    const hear = (event: MessageEvent) => {
      if (event.origin !== origin || event.source !== frame.current?.contentWindow) return;
      clearInterval(greeting);
      if (hasVideoEnded(event.data)) reportEnd();
    };
    window.addEventListener("message", hear);
    return () => {
      clearInterval(greeting);
      window.removeEventListener("message", hear);
    };
  }, [origin]);

  return (
    <iframe
      ref={frame}
      title="Demo meeting"
      src={address}
      allow="autoplay; encrypted-media"
      sandbox="allow-scripts allow-same-origin allow-presentation"
      referrerPolicy="strict-origin-when-cross-origin"
      className="size-full border-0"
    />
  );
}
