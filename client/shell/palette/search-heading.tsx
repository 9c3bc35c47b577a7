interface SearchHeadingProps {
  readonly noun: string;
  readonly text: string;
}

/** Titles a group of results with what they were found by. */
export function SearchHeading({ noun, text }: SearchHeadingProps) {
  return (
    <>
      {noun} matching <b className="font-semibold text-foreground">"{text}"</b>
    </>
  );
}
