/*
 * Takes one file by drop or by the browser's dialog and uploads it as a multipart form together
 * with the ids of the provider and the method. Both ways of choosing end in the same state, and
 * submitting hands that file to the mutation. A success is handled by the hook shared with the key
 * form, while a failure shows a toast and keeps the file.
 */
import { useMutation } from "@tanstack/react-query";
import { type ChangeEvent, type FormEvent, useState } from "react";
import { apiClient } from "@/client/core/api/api-client";
import { Card } from "@/client/kit/basics/card";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useDropTarget } from "@/client/kit/files/use-drop-target";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { IMPORTS_CATEGORY } from "@/client/meetings/imports/import-card";
import type { ImportFormProps } from "./meeting-import-provider-details";
import { StartImportButton } from "./start-import-button";
import { useImportCreated } from "./use-import-created";

const FIELD_ID = "meeting-import-file";

/** Starts an import of a file that the other service has exported. */
export function FileImportForm({ provider, surface }: ImportFormProps) {
  // One file at a time: a later choice replaces the earlier one.
  const [file, setFile] = useState<File | null>(null);
  const importCreated = useImportCreated();
  const start = useMutation({
    // The file is passed in at submit, so the upload is bound to the one chosen at that moment.
    mutationFn: (chosen: File) => uploadExport(provider.id, surface.id, chosen),
    ...importCreated,
    onError: (error) => void showErrorToast(error),
  });
  const { isDraggedOver, dropHandlers } = useDropTarget(start.isPending, setFile);
  // Either list may be missing. [".csv"] and ["text/csv"] become ".csv,text/csv" in the input's
  // accept attribute, which browsers use to filter their file dialog.
  const accepted = [...(surface.accepted_extensions ?? []), ...(surface.accepted_content_types ?? [])];

  const choose = (event: ChangeEvent<HTMLInputElement>) => {
    // An empty selection gives undefined, and the file chosen before stays.
    const [chosen] = event.target.files ?? [];
    if (chosen) setFile(chosen);
    // The same file, changed meanwhile, can be chosen again.
    event.target.value = "";
  };

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // Guards against a submit that doesn't come from the enabled button: without a file there is
    // nothing to send, and a running upload isn't doubled.
    if (file && !start.isPending) start.mutate(file);
  };

  return (
    <Card render={<form onSubmit={submit} />} className="w-full gap-3 p-4">
      <label
        htmlFor={FIELD_ID}
        {...dropHandlers}
        className={cn(
          "flex min-h-28 cursor-pointer flex-col items-center justify-center gap-2 rounded-md border border-border-strong border-dashed p-4 text-center text-secondary-foreground transition-colors hover:bg-accent",
          "has-focus-visible:outline-2 has-focus-visible:outline-primary has-focus-visible:outline-offset-2",
          start.isPending && "pointer-events-none opacity-60",
          isDraggedOver && "border-primary bg-primary/5 text-primary",
        )}
      >
        <Input
          type="file"
          id={FIELD_ID}
          accept={accepted.join(",")}
          disabled={start.isPending}
          onChange={choose}
          variant="unstyled"
          size="fitContent"
          className="sr-only"
          analyticsId="meeting-import-file"
          analyticsCategory={IMPORTS_CATEGORY}
        />
        <Icon name="IconCloudUpload" size={20} />
        <span className={cn("wrap-anywhere", file && "font-medium text-foreground")}>
          {file ? file.name : "Drag and drop or choose file"}
        </span>
      </label>
      <div className="flex justify-end">
        <StartImportButton
          canStart={file !== null}
          isStarting={start.isPending}
          analyticsId="start-file-upload-meeting-import"
        />
      </div>
    </Card>
  );
}

/**
 * Sends the form and settles with nothing; the caller learns only whether it worked. The fields
 * keep the API's names, which is why the parameters are written in snake case.
 */
async function uploadExport(provider_id: string, surface_id: string, file: File): Promise<void> {
  // A FormData body lets the browser set the multipart content type with its boundary.
  const form = new FormData();
  form.append("provider_id", provider_id);
  form.append("surface_id", surface_id);
  form.append("file", file);
  const { error } = await apiClient.POST("/meeting_imports/runs/file_upload", {
    // The contract's types have no files: what is sent is the form.
    body: { provider_id, surface_id, file: file.name },
    // Takes the place of the usual JSON text and ignores the body above, so the file itself is
    // sent and not just its name.
    bodySerializer: () => form,
  });
  // The client returns a refusal as a value. Thrown, it rejects the mutation and reaches onError;
  // otherwise the upload would pass for a success.
  if (error) throw error;
}
