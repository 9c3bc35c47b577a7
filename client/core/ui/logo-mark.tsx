import type { SVGProps } from "react";

/** The product mark, in the colour of the text around it. The caller sets its size. */
export function LogoMark(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 78 78" fill="currentColor" aria-hidden="true" {...props}>
      {/* Absolute lines and curves only: the credits follow them with their squares. */}
      <path d="M36 3V36H3C3 17.8 17.8 3 36 3ZM42 3C60.2 3 75 17.8 75 36H42V3ZM3 42H36V75C17.8 75 3 60.2 3 42ZM42 42H75C75 60.2 60.2 75 42 75V42Z" />
    </svg>
  );
}
