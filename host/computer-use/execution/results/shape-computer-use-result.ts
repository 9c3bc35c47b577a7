import type { ComputerUseResult } from "@/api/types";
import type { DriverAnswer, JsonObject } from "@/host/computer-use/driver/driver-connection";
import { parseRecord } from "@/shared/plain-values";
import { fitImage } from "./fit-image";

/** Of characters: about as much as an assistant reads at once with profit. */
export const TEXT_LIMIT = 60_000;
const ERROR_CODE_LIMIT = 256;

/** Of JSON text. To read more would hold the host up. */
const STRUCTURED_INPUT_LIMIT = 4_000_000;
const STRUCTURED_OUTPUT_LIMIT = 60_000;

/** What the driver answered, as the service takes it: within fixed limits, and saying so where something is missing. */
export async function shapeComputerUseResult(
  answer: DriverAnswer,
  given: JsonObject | null = readStructured(answer),
): Promise<ComputerUseResult> {
  const structured = given && JSON.stringify(given).length <= STRUCTURED_OUTPUT_LIMIT ? given : null;
  const image = await fitImage(answer.images[0]);
  const isImageUnavailable = answer.images.length > 0 && image === null;
  const isStructuredOmitted = answer.structuredJson !== undefined && structured === null;
  const isError = answer.isError || structured?.status === "refused";
  const text = [
    isImageUnavailable && "The screenshot was unavailable.",
    isStructuredOmitted &&
      "The structured result was omitted because it exceeded the size limit or was not a valid JSON object.",
    answer.text,
  ]
    .filter(Boolean)
    .join("\n\n");
  const isTruncated = text.length > TEXT_LIMIT;
  return {
    text: isTruncated ? truncate(text) : text,
    images: image ? [image] : [],
    structured,
    is_error: isError,
    error_code: isError ? errorCodeOf(answer, structured) : null,
    outcome_uncertain: false,
    degraded:
      answer.degraded ||
      isImageUnavailable ||
      isStructuredOmitted ||
      isTruncated ||
      structured?.degraded === true,
    capture: null,
  };
}

/** Null when there is nothing, too much, or no JSON object. */
export function readStructured({ structuredJson }: DriverAnswer): JsonObject | null {
  const isReadable = structuredJson !== undefined && structuredJson.length <= STRUCTURED_INPUT_LIMIT;
  return isReadable ? (parseRecord(structuredJson) ?? null) : null;
}

function truncate(text: string): string {
  const shortened = `The result text was truncated to fit the size limit.\n\n${text}`.slice(0, TEXT_LIMIT);
  // The cut may go through a character that takes two places.
  return shortened.toWellFormed();
}

function errorCodeOf({ errorCode }: DriverAnswer, structured: JsonObject | null): string | null {
  const code = errorCode || structured?.code;
  return typeof code === "string" ? code.slice(0, ERROR_CODE_LIMIT) : null;
}
