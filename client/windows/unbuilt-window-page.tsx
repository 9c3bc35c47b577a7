/** Stands in a window whose page isn't built yet. */
export function UnbuiltWindowPage() {
  return (
    <p className="p-4 text-center text-secondary-foreground text-sm">This window is still being built.</p>
  );
}
