/*
 * Tries out picture uploading at two sizes, and a region that accepts dropped files. Small
 * wrappers hold the state the controls expect from their parent, so removing a picture really
 * empties the control. What an upload reports is ignored, so the stored address never changes to a
 * new one. The region merely names the files it was given in a toast.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";
import { FileDropzone, type FileDropzoneProps } from "@/client/kit/files/file-dropzone";
import { FilesDropArea } from "@/client/kit/files/files-drop-area";
import { ImageUploader, type ImageUploaderProps } from "@/client/kit/files/image-uploader";

const PICTURE = "/assets/logos/korvel-logo.png";

/**
 * The third row points at a picture that doesn't exist, to show what happens when loading fails.
 * The two fixed-size boxes around the dropzone uploaders give them a space to fill, once empty and
 * once with a picture.
 */
function Files() {
  return (
    <>
      <Specimen
        title="A picture of a person or an organisation"
        note="Sign in first: pictures are stored with the service. Drop one on a row, or click its tile."
        className="grid max-w-lg grid-cols-1 gap-4"
      >
        <Picture
          shape="circle"
          label="Profile photo"
          description="Add a photo so teammates can recognize you."
          noun="profile photo"
          showActionButton
        />
        <Picture
          label="Logo"
          description="Drag and drop, or click to upload. 512×512px is recommended."
          noun="logo"
          initial={PICTURE}
          showActionButton
        />
        <Picture label="Logo" description="Its picture can't be loaded" noun="logo" initial="/missing.png" />
      </Specimen>
      <Specimen title="The same in little space" className="items-start gap-8">
        <Uploader altText="Bot avatar" />
        <Uploader altText="Bot avatar" initial={PICTURE} />
        <Uploader altText="Bot avatar" initial={PICTURE} disabled />
        <Uploader altText="Profile photo" shape="circle" initial={PICTURE} />
        <div className="h-40 w-64">
          <Uploader altText="Uploaded folder icon" dropzone showRequirements />
        </div>
        <div className="h-40 w-64">
          <Uploader altText="Uploaded folder icon" dropzone showRequirements initial={PICTURE} />
        </div>
      </Specimen>
      <Specimen title="A region that takes files" note="Drag some from the desktop over it.">
        <Region />
      </Specimen>
    </>
  );
}

/**
 * The order of the props matters. Defaults such as the noun stand before the spread, so a caller
 * can replace them; the addresses and handlers stand after it, so the wrapper's own state wins.
 */
function Picture({ initial, ...props }: { initial?: string } & Partial<FileDropzoneProps>) {
  // Seeded from initial and from then on changed only by removal, which sets it to undefined.
  const [stored, setStored] = useState(initial);
  // Kept apart from the stored address, so that a local preview can be shown or cleared without
  // touching what counts as stored. It begins undefined and is set by the dropzone.
  const [preview, setPreview] = useState<string | null>();
  return (
    <FileDropzone
      label=""
      noun="picture"
      altText="The picture"
      fieldName="gallery-picture"
      analyticsCategory="gallery"
      {...props}
      remoteUrl={stored}
      localPreviewUrl={preview}
      setLocalPreviewUrl={setPreview}
      onUpload={() => {}}
      onRemove={() => setStored(undefined)}
    />
  );
}

/**
 * Pick limits callers to the looks and the alternative text. The address and the handlers can't be
 * passed in, because this wrapper supplies them from its own state.
 */
function Uploader({
  initial,
  ...props
}: { initial?: string } & Pick<
  ImageUploaderProps,
  "altText" | "disabled" | "shape" | "dropzone" | "showRequirements"
>) {
  const [stored, setStored] = useState(initial);
  return (
    <ImageUploader
      {...props}
      analyticsIdPrefix="gallery-uploader"
      analyticsCategory="gallery"
      imageUrl={stored}
      onUpload={() => {}}
      onRemove={() => setStored(undefined)}
    />
  );
}

/**
 * The dragging flag lives here because the drop area takes both the value and its setter from its
 * parent. Several files dropped at once give one toast, with their names separated by commas.
 */
function Region() {
  const [isDragging, setIsDragging] = useState(false);
  return (
    <FilesDropArea
      isDraggingFile={isDragging}
      setIsDraggingFile={setIsDragging}
      onFileUpload={(files) => showInfoToast(files.map(({ name }) => name).join(", "))}
      className="w-full rounded-lg border border-border p-8 text-center text-secondary-foreground text-sm"
    >
      <p className="py-16">A composer, a page, a list of skills</p>
    </FilesDropArea>
  );
}

export default { title: "Pictures and files", order: 7, view: Files };
