/*
 * Draws both icon registries as tables, then a few icons picked by hand in several sizes and
 * tones. Icons hands each registry to IconTable, which reads only its keys and draws each name
 * twice, plain and filled. No state is held.
 */
import { Specimen } from "@/client/gallery/specimen";
import { Icon } from "@/client/kit/icons/icon";
import { firstIcons, furtherIcons, type IconName, iconNameLabel } from "@/client/kit/icons/registry";

function Icons() {
  return (
    <>
      <IconTable title="In every window" icons={firstIcons} />
      <IconTable title="Fetched when needed" icons={furtherIcons} />
      <Specimen title="Sizes and tones">
        {[12, 14, 16, 20, 24, 32].map((size) => (
          <Icon key={size} name="IconNotepad" size={size} className="text-icon-stroke" />
        ))}
        <Icon name="IconThunder" size={24} filled className="text-primary" />
        <Icon name="IconThunder" size={24} mode="masked" className="text-foreground/40" />
        <Icon name="IconLoader" className="animate-spin" aria-label="Loading" />
      </Specimen>
    </>
  );
}

/**
 * The cast is needed because Object.keys gives plain strings. Since icons accepts any object, the
 * caller has to pass one keyed by icon names. The tooltip keeps the raw name even where the
 * visible label is cut off.
 */
function IconTable({ title, icons }: { title: string; icons: object }) {
  return (
    <Specimen title={title} className="grid grid-cols-[repeat(auto-fill,minmax(190px,1fr))] gap-x-4 gap-y-2">
      {(Object.keys(icons) as IconName[]).map((name) => (
        <div key={name} className="flex items-center gap-2 text-sm" title={name}>
          <Icon name={name} className="text-icon-stroke" />
          <Icon name={name} filled className="text-icon-stroke" />
          <span className="truncate">{iconNameLabel(name)}</span>
        </div>
      ))}
    </Specimen>
  );
}

export default { title: "Icons", order: 2, view: Icons };
