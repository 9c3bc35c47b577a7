/**
 * A presentation as it is drawn. Positions and sizes are in EMU, 914,400 to the inch, unless a line says otherwise.
 * Colours are CSS colours.
 */
export interface PresentationDeck {
  readonly width: number;
  readonly height: number;
  readonly slides: readonly SlideRecord[];
}

export interface SlideRecord {
  /** The slide's place in the package. */
  readonly path: string;
  readonly background: SlideFill;
  /** From back to front. */
  readonly elements: readonly SlideElement[];
}

export type SlideElement = SlideShape | SlideConnector | SlideChart | SlideTable | SlidePicture;

export interface SlidePoint {
  readonly x: number;
  readonly y: number;
}

export interface SlideBounds extends SlidePoint {
  readonly width: number;
  readonly height: number;
}

export interface SlideShape {
  readonly type: "shape";
  readonly bounds: SlideBounds;
  /** The name of a preset outline, such as "rect" or "star5". */
  readonly geometry: string;
  readonly customGeometry?: CustomGeometry;
  /** Clockwise, in radians. */
  readonly rotation: number;
  readonly fill?: SlideFill;
  readonly stroke?: string;
  readonly shadow?: SlideShadow;
  readonly innerShadow?: SlideShadow;
  readonly glow?: SlideGlow;
  /** How far the edge is blurred. */
  readonly softEdge?: number;
  readonly reflection?: SlideReflection;
  readonly paragraphs: readonly SlideParagraph[];
  readonly verticalAnchor: VerticalAnchor;
  readonly insets: SlideInsets;
}

export interface SlideConnector {
  readonly type: "connector";
  readonly start: SlidePoint;
  readonly end: SlidePoint;
  readonly color: string;
  readonly width: number;
  /** Lengths of dashes and gaps in turn, as multiples of the line's width. A solid line has none. */
  readonly dash: readonly number[];
  readonly headEnd: LineEnd;
  readonly tailEnd: LineEnd;
}

export interface SlideChart {
  readonly type: "chart";
  readonly bounds: SlideBounds;
  readonly chartType: ChartType;
  readonly categories: readonly string[];
  readonly series: readonly ChartSeries[];
}

export interface SlideTable {
  readonly type: "table";
  readonly bounds: SlideBounds;
  readonly columnWidths: readonly number[];
  readonly rows: readonly TableRow[];
}

export interface SlidePicture {
  readonly type: "picture";
  readonly bounds: SlideBounds;
  readonly blob: Blob;
  readonly sourceRect?: SourceRect;
}

/** "bar" lies, "column" stands. */
export type ChartType = "bar" | "column" | "line" | "area" | "scatter" | "radar" | "pie";

export type LineEnd = "none" | "arrow" | "triangle" | "stealth" | "diamond" | "oval";

export type TextAlignment = "left" | "center" | "right";

export type VerticalAnchor = "top" | "center" | "bottom";

export interface ChartSeries {
  readonly name: string;
  readonly color?: string;
  readonly values: readonly number[];
}

export interface TableRow {
  readonly height: number;
  readonly cells: readonly TableCell[];
}

export interface TableCell {
  /** Lines are parted by "\n". */
  readonly text: string;
  readonly fill?: string;
  readonly textColor?: string;
  readonly isBold: boolean;
  readonly alignment: TextAlignment;
  readonly gridSpan: number;
  readonly rowSpan: number;
  /** Another cell's span covers this one. */
  readonly merged: boolean;
}

export type SlideFill = SolidFill | GradientFill | ImageFill | PatternFill;

export interface SolidFill {
  readonly type: "solid";
  readonly color: string;
}

export interface GradientFill {
  readonly type: "gradient";
  readonly kind: "linear" | "radial";
  /** In degrees, clockwise: at 0 a linear gradient runs from left to right. */
  readonly angle: number;
  /** By their positions. There is at least one. */
  readonly stops: readonly GradientStop[];
}

export interface GradientStop {
  /** From 0 to 1. */
  readonly position: number;
  readonly color: string;
}

export interface ImageFill {
  readonly type: "image";
  readonly blob: Blob;
  readonly sourceRect?: SourceRect;
  /** The picture is repeated at this multiple of its own size (at 96 pixels an inch). Else it is stretched. */
  readonly tileScale?: SlidePoint;
}

export interface PatternFill {
  readonly type: "pattern";
  /** The name of a preset pattern, such as "ltUpDiag". */
  readonly preset: string;
  readonly foreground: string;
  readonly background: string;
}

/** What is cut from each side, as fractions of the picture's own width and height. Below 0, the side gains room. */
export interface SourceRect {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface SlideInsets {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface SlideShadow {
  readonly color: string;
  readonly blur: number;
  readonly offsetX: number;
  readonly offsetY: number;
}

export interface SlideGlow {
  readonly color: string;
  readonly blur: number;
}

export interface SlideReflection {
  readonly alpha: number;
}

export interface CustomGeometry {
  readonly commands: readonly PathCommand[];
}

/** Coordinates and radii are fractions of the shape's width and height, angles are in radians. */
export type PathCommand =
  | { readonly type: "move" | "line"; readonly x: number; readonly y: number }
  | {
      readonly type: "cubic";
      readonly x1: number;
      readonly y1: number;
      readonly x2: number;
      readonly y2: number;
      readonly x: number;
      readonly y: number;
    }
  | {
      readonly type: "quad";
      readonly x1: number;
      readonly y1: number;
      readonly x: number;
      readonly y: number;
    }
  | {
      readonly type: "arc";
      readonly radiusX: number;
      readonly radiusY: number;
      readonly startAngle: number;
      readonly sweepAngle: number;
    }
  | { readonly type: "close" };

export interface SlideParagraph {
  /** None is empty. A line break is a span of "\n". */
  readonly spans: readonly TextSpan[];
  readonly level: number;
  readonly bullet?: string;
  readonly alignment: TextAlignment;
  /** A multiple of the font's own line height. */
  readonly lineSpacing: number;
  /** An exact height, which `lineSpacing` has no part in. */
  readonly lineHeightEmu?: number;
  readonly spaceBeforeEmu: number;
  readonly spaceAfterEmu: number;
}

export interface TextSpan {
  readonly text: string;
  readonly bold: boolean;
  readonly italic: boolean;
  readonly underline: boolean;
  readonly strike: "none" | "single" | "double";
  readonly color: string;
  readonly fontSize: number;
  /** How far the text is raised, as a fraction of its font size. */
  readonly baseline: number;
  readonly fontFamily: string;
}
