import type { SVGProps } from "react";

/** The product mark, in the colour of the text around it. The caller sets its size. */
export function LogoMark(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 78 78" fill="currentColor" aria-hidden="true" {...props}>
      <path d="M36 3v33H3A33 33 0 0 1 36 3ZM42 3a33 33 0 0 1 33 33H42V3ZM3 42h33v33A33 33 0 0 1 3 42ZM42 42h33a33 33 0 0 1-33 33V42Z" />
    </svg>
  );
}
