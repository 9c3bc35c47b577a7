import { generate } from "lean-qr";
import { useEffect, useEffectEvent } from "react";
import type { Connection } from "@/api/types";
import { useConnectTracking } from "./use-connect-tracking";

/** Several pixels a module, so that browsers needn't blur them. */
const SCALE = 8;

interface ConnectQrCodeProps {
  readonly qr: { readonly url: string };
  readonly connection: Connection;
}

/** The connect address for somebody's phone. Nobody presses anything here then, so the code itself waits for news. */
export function ConnectQrCode({ qr, connection }: ConnectQrCodeProps) {
  const { startTracking } = useConnectTracking(connection);
  const waitForPhone = useEffectEvent(() => startTracking());
  useEffect(() => waitForPhone(), []);
  return (
    <img
      src={generate(qr.url).toDataURL({ scale: SCALE, pad: 0 })}
      alt={`${connection.name} connect QR code`}
      // Phones read dark codes on white, whatever the theme.
      className="size-64 shrink-0 rounded-lg border border-border bg-[white] p-6"
    />
  );
}
