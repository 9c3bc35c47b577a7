import { type ComponentProps, useState } from "react";
import type { FilePicture } from "./file-picture";

interface StoredPictureProps extends Omit<ComponentProps<"img">, "src" | "alt"> {
  readonly picture: FilePicture;
  /** Shows the picture in full size, not as a thumbnail. */
  readonly isLarge?: boolean;
}

/** A stored picture. Its address ends after a day, and a chat may be open for longer: then it is asked for anew. */
export function StoredPicture({
  picture: { src, largeSrc = src, lastingSrc, alt },
  isLarge = false,
  ...props
}: StoredPictureProps) {
  const [hasEnded, setHasEnded] = useState(false);
  const address = isLarge ? largeSrc : src;
  return (
    <img
      decoding="async"
      loading="lazy"
      {...props}
      src={hasEnded ? lastingSrc : address}
      alt={alt}
      onError={() => setHasEnded(true)}
    />
  );
}
