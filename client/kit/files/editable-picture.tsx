import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/** A grey square, where a picture can't be loaded. */
const BROKEN_PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><rect width="40" height="40" fill="#f3f4f6"/></svg>',
)}`;

interface EditablePictureProps {
  src: string;
  alt: string | undefined;
  isBusy: boolean;
  /** When the pencil shows; the caller knows what is hovered. */
  pencilClassName: string;
}

/** A picture that fills its button, under a dark layer with a pencil or, while something is done to it, a spinner. */
export function EditablePicture({ src, alt, isBusy, pencilClassName }: EditablePictureProps) {
  return (
    <>
      <img
        src={src}
        alt={alt}
        draggable={false}
        onError={({ currentTarget }) => {
          currentTarget.src = BROKEN_PICTURE;
        }}
        onLoad={({ currentTarget }) => {
          currentTarget.toggleAttribute("data-broken", currentTarget.src === BROKEN_PICTURE);
        }}
        // The light square would glare on a dark page.
        className="size-full object-cover dark:data-broken:opacity-15"
      />
      <span
        className={cn(
          "absolute inset-0 flex items-center justify-center bg-black/55 text-white transition-opacity",
          !isBusy && ["opacity-0", pencilClassName],
        )}
      >
        <Icon name={isBusy ? "IconLoader" : "IconPencil"} className={cn(isBusy && "animate-spin")} />
      </span>
    </>
  );
}
