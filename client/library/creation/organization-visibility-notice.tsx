/** Stands under a composer whose new chat is shared with the organization. Draws a `p`. */
export function OrganizationVisibilityNotice() {
  return (
    <p className="mt-2 text-center text-muted-foreground text-xs">
      Everyone in your organization will be able to see and join this conversation
    </p>
  );
}
