import { z } from "zod";

export const CANVAS_ID = /\bmemo_\w+/;
export const FOLDER_ID = /\bfolder_\w+/;

/** Texts that a card shows empty may be missing. */
export const text = z
  .string()
  .nullish()
  .transform((value) => value ?? "");

/** A text that must say something. A later `max` wouldn't lift an earlier one. */
export function filled(longest: number, missing: string) {
  return z.string(missing).trim().min(1, missing).max(longest);
}

export const name = filled(255, "A name is missing");

/**
 * A thing that a change names: by its id or, as models know it, by its address. People see where the address leads: it
 * must not be another thing that changes.
 */
function reference(idPattern: RegExp) {
  return z
    .looseObject({ id: z.string().nullish(), url: z.string().nullish() })
    .transform(({ id, url }, context) => {
      const linked = idPattern.exec(url ?? "")?.[0];
      const found = id || linked;
      if (found && (!linked || linked === found)) return found;
      context.addIssue({ code: "custom", message: "It isn't clear what is meant" });
      return z.NEVER;
    });
}

export const canvasReference = reference(CANVAS_ID);
export const folderReference = reference(FOLDER_ID);

/** The top level of the workspace, or a folder. */
export const place = folderReference.nullish().transform((id) => id ?? null);

const file = z.looseObject({ id: z.string() });

/** The files that a card carries. Its ids are what people left there. */
export const carriedFiles = {
  files: z.array(file).nullish(),
  file_ids: z.array(z.string()).nullish(),
};

export function fileIdsOf({
  files,
  file_ids,
}: z.output<z.ZodObject<typeof carriedFiles>>): readonly string[] {
  return file_ids ?? files?.map(({ id }) => id) ?? [];
}
