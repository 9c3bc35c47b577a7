import type { ComputerUseImage } from "@/api/types";
import type { DriverImage } from "@/host/computer-use/driver/driver-connection";

/** Of base64 text. Every picture travels to the service, and from there to a model with each later step of the turn. */
export const IMAGE_LIMIT = 2_000_000;

/** Each is tried when the one before is still too large. Letters stay legible in the last. */
const JPEG_QUALITIES = [80, 60, 40];

const MIME_TYPES: Readonly<Record<string, ComputerUseImage["mime_type"]>> = {
  png: "image/png",
  jpeg: "image/jpeg",
};

/** The picture as the service takes it. Null when there is none, or none that can be read and made small enough. */
export async function fitImage(image: DriverImage | undefined): Promise<ComputerUseImage | null> {
  if (!image?.dataBase64) return null;
  // Loaded late: few clients ever need it.
  const { default: sharp } = await import("sharp");
  try {
    const bytes = Buffer.from(image.dataBase64, "base64");
    const { format } = await sharp(bytes).metadata();
    // Read whole even if it fits: models refuse a turn with a damaged picture.
    const { data, info } = await sharp(bytes).flatten().raw().toBuffer({ resolveWithObject: true });
    const mimeType = MIME_TYPES[format];
    if (mimeType && image.dataBase64.length <= IMAGE_LIMIT) {
      return { mime_type: mimeType, data_base64: image.dataBase64 };
    }
    const { width, height, channels } = info;
    for (const quality of JPEG_QUALITIES) {
      const jpeg = await sharp(data, { raw: { width, height, channels } }).jpeg({ quality }).toBuffer();
      if (base64Length(jpeg) <= IMAGE_LIMIT) {
        return { mime_type: "image/jpeg", data_base64: jpeg.toString("base64") };
      }
    }
  } catch {
    // The assistant is told that there is no picture.
  }
  return null;
}

function base64Length(bytes: Buffer): number {
  return Math.ceil(bytes.length / 3) * 4;
}
