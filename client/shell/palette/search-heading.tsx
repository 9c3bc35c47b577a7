import { usePaletteSearch } from "./palette-search";

/** Titles a group of results with what they were found by. */
export function SearchHeading({ noun }: { readonly noun: string }) {
  const text = usePaletteSearch().trim();
  return (
    <>
      {noun} matching <b className="font-semibold text-foreground">"{text}"</b>
    </>
  );
}
