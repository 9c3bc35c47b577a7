import { generate } from "lean-qr";

/** Several pixels a module, so that browsers needn't blur them. */
const SCALE = 8;

interface ConnectQrCodeProps {
  readonly qr: { readonly url: string };
  /** Of the connector. */
  readonly name: string;
}

/** The connect address for somebody's phone. */
export function ConnectQrCode({ qr, name }: ConnectQrCodeProps) {
  return (
    <img
      src={generate(qr.url).toDataURL({ scale: SCALE, pad: 0 })}
      alt={`${name} connect QR code`}
      // Phones read dark codes on white, whatever the theme.
      className="size-64 shrink-0 rounded-lg border border-border bg-[white] p-4"
    />
  );
}
