/*
 * Shows the form controls in their sizes and states: filled, empty, refused, disabled. Many
 * specimens leave the value to the control through a default; those whose value is needed
 * elsewhere, or whose control expects a value from its parent, sit in small components with their
 * own state. That way a change redraws only the small component and not the whole section. Labels
 * find their controls by id, so the ids have to stay unique across the section.
 */
import { type ReactNode, useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { DayToggles } from "@/client/kit/forms/day-toggles";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  NumberField,
  NumberFieldDecrement,
  NumberFieldGroup,
  NumberFieldIncrement,
  NumberFieldInput,
} from "@/client/kit/forms/number-field";
import { RadioGroup, RadioGroupItem } from "@/client/kit/forms/radio-group";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";
import {
  Select,
  SelectContent,
  SelectItem,
  SelectSeparator,
  SelectTrigger,
  SelectValue,
} from "@/client/kit/forms/select";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Each number field derives its id from its size, as in "seats-sm", so that three fields with the
 * same label don't share one. The Notes text is written in braces because \n would not become a
 * line break in a plain JSX attribute. The second row of days has a fixed value and an empty
 * handler, since it is disabled and shows just that look.
 */
function Forms() {
  return (
    <>
      <Specimen title="Text fields" className="items-end">
        <Field id="name" label="Name">
          <Input id="name" placeholder="Launch plan" />
        </Field>
        <Field id="small" label="Small">
          <Input id="small" size="sm" defaultValue="Hiring loop" />
        </Field>
        <Field id="invalid" label="Refused">
          <Input id="invalid" aria-invalid defaultValue="ana@" />
        </Field>
        <Field id="off" label="Disabled">
          <Input id="off" disabled defaultValue="northwind.example" />
        </Field>
        <Field id="key" label="Key">
          <Key />
        </Field>
      </Specimen>
      <Specimen
        title="Text areas"
        note="They grow with their text: the first up to 200 px, the second without end."
        className="items-start"
      >
        <Textarea aria-label="Description" placeholder="What is it for?" className="max-w-80" />
        <Textarea
          aria-label="Notes"
          size="fitContent"
          defaultValue={"Open the beta\nInvite forty teams"}
          className="max-w-80"
        />
        <Textarea aria-label="Plain" variant="unstyled" placeholder="Without a frame" className="max-w-80" />
      </Specimen>
      <Specimen title="Numbers" className="items-end">
        {(["sm", "default", "lg"] as const).map((size) => (
          <NumberField key={size} id={`seats-${size}`} size={size} defaultValue={12} min={0} className="w-40">
            <Label htmlFor={`seats-${size}`}>Seats</Label>
            <NumberFieldGroup>
              <NumberFieldDecrement />
              <NumberFieldInput />
              <NumberFieldIncrement />
            </NumberFieldGroup>
          </NumberField>
        ))}
      </Specimen>
      <Specimen title="Switches, boxes and circles" className="items-start gap-12">
        <Switches />
        <Boxes />
        <Circles />
      </Specimen>
      <Specimen title="Segments">
        <Segments />
      </Specimen>
      <Specimen title="Selects">
        <Selects />
      </Specimen>
      <Specimen title="Days">
        <Days />
        <DayToggles value={[1, 3]} onChange={() => {}} disabled analyticsIdPrefix="off" aria-label="Off" />
      </Specimen>
      <Specimen title="Placeholders while loading" className="max-w-80 flex-col items-start gap-2">
        <Skeleton className="h-4 w-2/3" />
        <Skeleton className="h-4 w-full" />
        <Skeleton className="h-4 w-1/2" />
      </Specimen>
    </>
  );
}

function Days() {
  // Starts with five days chosen; after that the list is whatever the toggles hand to setDays.
  const [days, setDays] = useState([1, 2, 3, 4, 5]);
  return <DayToggles value={days} onChange={setDays} analyticsIdPrefix="day" aria-label="Repeat on" />;
}

/**
 * The id is repeated on the input because Field puts its id on the label alone. It has to match
 * the one given to the surrounding Field, or pressing the label would no longer reach the input.
 */
function Key() {
  const [key, setKey] = useState("kv-4711-northwind");
  return <SecretInput id="key" value={key} onChange={(event) => setKey(event.target.value)} />;
}

/**
 * Doesn't pass the id on to its children: the caller has to give the control inside the same id.
 * The fixed width keeps the fields of a row aligned whatever they contain.
 */
function Field({ id, label, children }: { id: string; label: string; children: ReactNode }) {
  return (
    <div className="grid w-48 gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      {children}
    </div>
  );
}

/**
 * None of these has state here; defaultChecked sets the start and the switch keeps the rest. The
 * third is on and disabled, a setting one can see but not change.
 */
function Switches() {
  return (
    <div className="grid gap-3">
      <Row>
        <Switch id="notes" defaultChecked />
        <Label htmlFor="notes">Take notes</Label>
      </Row>
      <Row>
        <Switch id="share" />
        <Label htmlFor="share">Share with everyone</Label>
      </Row>
      <Row>
        <Switch id="locked" disabled defaultChecked />
        <Label htmlFor="locked">Set by an admin</Label>
      </Row>
    </div>
  );
}

/**
 * The names serve as keys and as values in the list of chosen people, so they must differ from one
 * another.
 */
const people = ["Ana Ruiz", "Ben Okafor", "Mila Novak"];

/**
 * The list of chosen names is the single source: the box for everyone is worked out from it and
 * never stored, so it can't fall out of step with the boxes below. The disabled box for guests
 * takes no part in the count.
 */
function Boxes() {
  const [chosen, setChosen] = useState(["Ben Okafor"]);
  // Has three outcomes: true with three of three chosen, "indeterminate" with one or two, and
  // false with none, where the comparison with 0 ends the expression.
  const all = chosen.length === people.length || (chosen.length > 0 && "indeterminate");
  // Ticking the upper box stores the people array itself, not a copy. That works because the
  // single boxes build a new array by spreading or filtering; pushing into the list would change
  // the constant. A name is added at the end, so the order of chosen may differ from that of
  // people, which doesn't matter for counting and looking up.
  return (
    <div className="grid gap-3">
      <Row>
        <Checkbox id="all" checked={all} onCheckedChange={(checked) => setChosen(checked ? people : [])} />
        <Label htmlFor="all">Everyone</Label>
      </Row>
      {people.map((person, index) => (
        <Row key={person}>
          <Checkbox
            id={`person-${index}`}
            checked={chosen.includes(person)}
            onCheckedChange={(checked) =>
              setChosen(checked ? [...chosen, person] : chosen.filter((other) => other !== person))
            }
          />
          <Label htmlFor={`person-${index}`}>{person}</Label>
        </Row>
      ))}
      <Row>
        <Checkbox id="guest" disabled />
        <Label htmlFor="guest">Guests</Label>
      </Row>
    </div>
  );
}

/**
 * The value doubles as id, key and part of the label, so a new entry must not repeat an id used
 * elsewhere in the section. "everyone" is disabled to show a choice that is visible but out of
 * reach.
 */
function Circles() {
  return (
    <RadioGroup defaultValue="team" aria-label="Who can see it">
      {["me", "team", "everyone"].map((value) => (
        <Row key={value}>
          <RadioGroupItem value={value} id={value} disabled={value === "everyone"} />
          <Label htmlFor={value}>Visible to {value}</Label>
        </Row>
      ))}
    </RadioGroup>
  );
}

/**
 * The first control is driven by state, the second keeps its own value from a default, and the
 * last two start with nothing given. Segments that show an icon carry an aria-label, because the
 * picture alone gives them no name. The icon follows the segment's size: 16 for "icon" and 14 for
 * "iconSm".
 */
function Segments() {
  const [view, setView] = useState("list");
  return (
    <>
      <SegmentedControl value={view} onValueChange={setView} aria-label="View">
        <SegmentedControlItem id="view-list" value="list" label="List" />
        <SegmentedControlItem id="view-board" value="board" label="Board" />
        <SegmentedControlItem id="view-calendar" value="calendar" label="Calendar" />
        <SegmentedControlItem id="view-map" value="map" label="Map" disabled />
      </SegmentedControl>
      <SegmentedControl defaultValue="week" aria-label="Range">
        <SegmentedControlItem id="range-day" value="day" label="Day" size="sm" />
        <SegmentedControlItem id="range-week" value="week" label="Week" size="sm" />
      </SegmentedControl>
      {(["icon", "iconSm"] as const).map((size) => (
        <SegmentedControl key={size} aria-label="Theme">
          <SegmentedControlItem
            value="light"
            size={size}
            aria-label="Light"
            label={<Icon name="IconSun" size={size === "icon" ? 16 : 14} />}
          />
          <SegmentedControlItem
            value="dark"
            size={size}
            aria-label="Dark"
            label={<Icon name="IconMoon" size={size === "icon" ? 16 : 14} />}
          />
        </SegmentedControl>
      ))}
    </>
  );
}

/**
 * Maps stored values to the names shown. The keys have to equal the values of the items below, and
 * the texts are repeated there, so change both places together.
 */
const models = { balanced: "Balanced", fast: "Fast", thorough: "Thorough" };
/**
 * Half-hour steps through one day: index 0 gives "0:00", 19 gives "9:30" and 47 gives "23:30".
 * Hours have no leading zero, so a default has to be written "9:00"; "09:00" would match no item.
 */
const hours = Array.from({ length: 48 }, (_, half) => `${Math.floor(half / 2)}:${half % 2 ? "30" : "00"}`);

/**
 * The disabled select at the end has no content, so the models map is the one place where its
 * value "fast" is tied to a readable name. The two lists of hours need no map, as value and text
 * are the same there. The first of them has no default and shows its placeholder, while the second
 * starts at "9:00" and asks for the chosen item to be aligned with the trigger, which takes a list
 * long enough to scroll.
 */
function Selects() {
  return (
    <>
      <Select items={models} defaultValue="balanced">
        <SelectTrigger aria-label="Model">
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="balanced" subtext="For everyday questions">
            Balanced
          </SelectItem>
          <SelectItem value="fast" subtext="Short answers at once">
            Fast
          </SelectItem>
          <SelectSeparator />
          <SelectItem value="thorough" subtext="Not in your plan" disabled>
            Thorough
          </SelectItem>
        </SelectContent>
      </Select>
      <Select>
        <SelectTrigger aria-label="Time" className="w-40">
          <SelectValue placeholder="Choose a time" />
        </SelectTrigger>
        <SelectContent>
          {hours.map((hour) => (
            <SelectItem key={hour} value={hour}>
              {hour}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <Select defaultValue="9:00">
        <SelectTrigger aria-label="Start" variant="ghost">
          <SelectValue />
        </SelectTrigger>
        <SelectContent alignItemWithTrigger>
          {hours.map((hour) => (
            <SelectItem key={hour} value={hour}>
              {hour}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <Select items={models} defaultValue="fast" disabled>
        <SelectTrigger aria-label="Fixed model">
          <SelectValue />
        </SelectTrigger>
      </Select>
    </>
  );
}

/**
 * Puts a control and its label on one line. It doesn't connect them; that is left to the ids its
 * callers set.
 */
function Row({ children }: { children: ReactNode }) {
  return <div className="flex items-center gap-2">{children}</div>;
}

export default { title: "Form controls", order: 4, view: Forms };
