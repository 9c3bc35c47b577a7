import type { SVGProps } from "react";

/** The mark of Zoom meetings, in Zoom's own blue. The caller sets its size. */
export function ZoomLogo(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 14 15" fill="#0C5CFF" fillRule="evenodd" aria-hidden="true" {...props}>
      <path d="M7 .5a7 7 0 1 0 0 14 7 7 0 0 0 0-14ZM3.9 5.2h3.7c.8 0 1.4.6 1.4 1.4v3.2H5.3c-.8 0-1.4-.6-1.4-1.4V5.2ZM9.5 6.8l1.6-1.2c.2-.2.5 0 .5.3v3.2c0 .3-.3.5-.5.3L9.5 8.2V6.8Z" />
    </svg>
  );
}
