/*
 * Shows calendars, icon and emoji pickers, and a text field with suggestions. Each demo holds its
 * own value and passes it to the picker together with the setter, so a choice made in one does not
 * touch the next. The pickers inside popovers also show their current value on the button that
 * opens them. The sample people are a fixed list that is filtered here, without a request.
 */
import { useState } from "react";
import type { DateRange } from "react-day-picker";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Calendar } from "@/client/kit/pickers/calendar";
import { EmojiPicker, EmojiPickerContent, EmojiPickerSearch } from "@/client/kit/pickers/emoji-picker";
import { IconEmojiPicker } from "@/client/kit/pickers/icon-emoji-picker";
import { type AutocompleteItem, InputAutocomplete } from "@/client/kit/pickers/input-autocomplete";

/**
 * The third calendar gets no `selected` value and so manages its own selection; its `disabled`
 * days 0 and 6 are Sunday and Saturday. The third suggestion field passes an empty `items` list to
 * show loading with nothing to offer.
 */
function Pickers() {
  return (
    <>
      <Specimen title="Calendar" className="items-start gap-8">
        <SingleDay />
        <Range />
        <Calendar mode="single" captionLayout="dropdown" showWeekNumber disabled={{ dayOfWeek: [0, 6] }} />
      </Specimen>
      <Specimen title="Dates in a popover">
        <RangeField />
      </Specimen>
      <Specimen title="Icon or emoji">
        <IconButton initial="IconRocket" />
        <IconButton initial="🌿" />
        <IconButton initial={null} />
      </Specimen>
      <Specimen title="Emoji alone">
        <Reaction />
      </Specimen>
      <Specimen title="Suggestions while typing" note="What names nobody is gone when the field is left.">
        <People />
        <People clearOnSelect allowCreate placeholder="Add many" />
        <People isLoading items={[]} placeholder="Loading" />
        <People disabled />
      </Specimen>
    </>
  );
}

function SingleDay() {
  // The initializer function takes today's date once, at mount. Undefined is part of the type
  // because clicking the chosen day again clears it.
  const [day, setDay] = useState<Date | undefined>(() => new Date());
  return <Calendar mode="single" selected={day} onSelect={setDay} />;
}

function Range() {
  // Runs from the 9th to the 23rd of the current month in local time, days that exist in every
  // month. Of the two months shown, the range therefore lies in the first.
  const [range, setRange] = useState<DateRange | undefined>(() => {
    const now = new Date();
    const day = (date: number) => new Date(now.getFullYear(), now.getMonth(), date);
    return { from: day(9), to: day(23) };
  });
  return <Calendar mode="range" numberOfMonths={2} selected={range} onSelect={setRange} />;
}

function RangeField() {
  const [range, setRange] = useState<DateRange>();
  // A range may lack one end or both. Missing ends are removed before formatting: with only `from`
  // set the button shows one date without a dash, and with neither the join gives an empty text,
  // which falls back to "Any time". The `?.` remains because `filter(Boolean)` does not narrow the
  // type.
  const text = [range?.from, range?.to].filter(Boolean).map((day) => day?.toLocaleDateString());
  return (
    <Popover>
      <PopoverTrigger
        render={
          <Button variant="outline" size="sm">
            <Icon name="IconCalendar2" />
            {text.join(" – ") || "Any time"}
          </Button>
        }
      />
      <PopoverContent align="start" className="w-auto p-0">
        <Calendar mode="range" selected={range} onSelect={setRange} />
      </PopoverContent>
    </Popover>
  );
}

/**
 * One string holds either an icon name or an emoji, and null means neither. "IconRocket" passes
 * `isIconName` and is drawn as an icon, "🌿" does not and is printed as text, and null gives the
 * folder. The picture tab depends on `initial`, not on the current value, so it stays after the
 * icon is cleared.
 */
function IconButton({ initial }: { initial: string | null }) {
  const [icon, setIcon] = useState(initial);
  return (
    <Popover>
      <PopoverTrigger
        render={
          <Button variant="outline" size="iconSm" aria-label="Change icon">
            {icon && isIconName(icon) ? <Icon name={icon} /> : (icon ?? <Icon name="IconFolder2" />)}
          </Button>
        }
      />
      <PopoverContent align="start" className="w-auto p-0">
        <IconEmojiPicker
          value={icon}
          onValueChange={setIcon}
          onValueClear={() => setIcon(null)}
          imageTabContent={initial && <p className="p-4 text-center text-sm">A picture of one's own</p>}
        />
      </PopoverContent>
    </Popover>
  );
}

/**
 * The picker reports an object for the choice; only its `emoji` character is kept, as that is all
 * the button prints.
 */
function Reaction() {
  const [emoji, setEmoji] = useState("👍");
  return (
    <Popover>
      <PopoverTrigger
        render={
          <Button variant="outline" size="sm">
            React {emoji}
          </Button>
        }
      />
      <PopoverContent align="start" className="w-auto p-0">
        <EmojiPicker className="h-80" onEmojiSelect={(choice) => setEmoji(choice.emoji)}>
          <EmojiPickerSearch placeholder="Search..." autoFocus />
          <EmojiPickerContent showCategoryHeaders={false} />
        </EmojiPicker>
      </PopoverContent>
    </Popover>
  );
}

/**
 * The list is written with plain strings and the `map` turns them into what the field draws: the
 * icon is the first letter of the label, "A" for Ana Ruiz, and `trailing` is wrapped only where
 * there is one, here for Mila alone.
 */
const people: AutocompleteItem[] = [
  { value: "ana", label: "Ana Ruiz", description: "ana@northwind.example" },
  { value: "ben", label: "Ben Okafor", description: "ben@northwind.example" },
  { value: "design", label: "Design", description: "Group of 8" },
  { value: "mila", label: "Mila Novak", description: "mila@northwind.example", trailing: "Guest" },
].map((item) => ({
  ...item,
  icon: (
    <span className="flex size-6 items-center justify-center bg-accent-strong text-xxs">
      {item.label.slice(0, 1)}
    </span>
  ),
  trailing: item.trailing && <span className="text-muted-foreground text-xs">{item.trailing}</span>,
}));

/**
 * The order around the spread matters. Items, placeholder and empty message come before it, so a
 * caller can replace them; value, search text and their setters come after it, so these stay tied
 * to the state here whatever is passed in.
 */
function People(props: Partial<Parameters<typeof InputAutocomplete>[0]>) {
  const [person, setPerson] = useState("");
  const [search, setSearch] = useState("");
  // Only the label is searched, ignoring case: "o" finds Ben Okafor and Mila Novak, while
  // "northwind" finds nobody although it is in the addresses. An empty search keeps all four.
  const found = people.filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()));
  return (
    <div className="w-64">
      <InputAutocomplete
        items={found}
        placeholder="Add people or groups..."
        emptyMessage="Nobody by that name"
        {...props}
        selectedValue={person}
        onSelectedValueChange={setPerson}
        searchValue={search}
        onSearchValueChange={setSearch}
      />
    </div>
  );
}

export default { title: "Pickers", order: 6, view: Pickers };
