/*
 * Shows the kit's buttons by running through lists of variants and sizes, so that each specimen
 * varies one property and holds the others still. Nothing here keeps state, and the buttons have
 * no click handlers of their own.
 */
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import type { ButtonSize, ButtonVariant } from "@/client/kit/buttons/button-variants";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { SplitButton } from "@/client/kit/menus/split-button";

/**
 * Used twice, for the enabled and the disabled row, so both show the same variants in the same
 * order. A variant new to the kit appears in neither until it is added here.
 */
const variants: ButtonVariant[] = [
  "primary",
  "secondary",
  "outline",
  "ghost",
  "contrast",
  "destructive",
  "destructiveSubtle",
  "warningSubtle",
  "link",
  "base",
];
const sizes: ButtonSize[] = ["lg", "md", "sm", "compact", "xs", "xxs"];
/**
 * Kept apart from the sizes above because these are for buttons without text. They go to
 * IconButton, whose label here is the name of the size, so that each can still be told from the
 * next.
 */
const iconSizes: ButtonSize[] = [
  "icon",
  "iconSm",
  "iconCompact",
  "iconXs",
  "iconRounded",
  "iconSmRounded",
  "iconXsRounded",
];

function Buttons() {
  // The split buttons take three of the variants; `as const` keeps their literal names, which a
  // plain array would widen to string. The last one is disabled and has null for its menu, which
  // shows the control with nothing to offer.
  return (
    <>
      <Specimen title="Variants">
        {variants.map((variant) => (
          <Button key={variant} variant={variant} size="sm">
            {variant}
          </Button>
        ))}
      </Specimen>
      <Specimen title="Disabled">
        {variants.map((variant) => (
          <Button key={variant} variant={variant} size="sm" disabled>
            {variant}
          </Button>
        ))}
      </Specimen>
      <Specimen title="Sizes">
        {sizes.map((size) => (
          <Button key={size} size={size}>
            {size}
          </Button>
        ))}
      </Specimen>
      <Specimen title="With an icon">
        {sizes.map((size) => (
          <Button key={size} size={size} variant="outline">
            <Icon name="IconPlusSmall" />
            New canvas
          </Button>
        ))}
      </Specimen>
      <Specimen title="Icon alone">
        {iconSizes.map((size) => (
          <IconButton key={size} size={size} variant="secondary" label={size}>
            <Icon name="IconPencil" />
          </IconButton>
        ))}
        <IconButton size="iconSm" variant="icon" label="Bare icon">
          <Icon name="IconTrashCan" />
        </IconButton>
      </Specimen>
      <Specimen title="With other ways to do it">
        {(["primary", "secondary", "outline"] as const).map((variant) => (
          <SplitButton
            key={variant}
            variant={variant}
            size="compact"
            menuLabel="Other ways to save"
            menu={
              <>
                <DropdownMenuItem>Save as new</DropdownMenuItem>
                <DropdownMenuItem>Save for everyone</DropdownMenuItem>
              </>
            }
          >
            Save
          </SplitButton>
        ))}
        <SplitButton menu={null} menuLabel="Other ways to send" disabled>
          Send
        </SplitButton>
      </Specimen>
    </>
  );
}

/**
 * The lowest order among the numbered sections comes first, and the gallery opens with the first
 * one when the address has no hash.
 */
export default { title: "Buttons", order: 1, view: Buttons };
