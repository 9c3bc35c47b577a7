import { wholeMegabytes } from "@/shared/files/size-limit";

/** What a picture that stands for a person, group or organisation may be. */
export const acceptedImageTypes: readonly string[] = [
  "image/jpeg",
  "image/jpg",
  "image/png",
  "image/svg+xml",
];

export const NOT_A_PICTURE = "Please select a JPG, PNG, or SVG image file";

/** Why a picture can't be taken, in words for the person who chose it. */
export function imageRefusal(
  file: Pick<File, "type" | "size">,
  limitBytes: number,
  megabytes: "MB" | " MB",
): string | undefined {
  if (!acceptedImageTypes.includes(file.type)) return NOT_A_PICTURE;
  if (file.size <= limitBytes) return undefined;
  return `Image file must be smaller than ${wholeMegabytes(limitBytes)}${megabytes}`;
}
