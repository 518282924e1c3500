import Yoga, {
  Align,
  Display,
  Edge,
  Errata,
  FlexDirection,
  Gutter,
  Justify,
  MeasureMode,
  Overflow,
  PositionType,
  Wrap,
  type Node,
} from 'yoga-layout';

import type { Platform } from './device.ts';
import type { Foreign } from './engine.ts';
import { paragraphIn } from './lettering.ts';
import type { View } from './views.ts';

export type Screen = {
  platform: Platform;
  width: number;
  height: number;
  /** How much the system enlarges texts. */
  fontScale: number;
  /** How much of it the keyboard covers. */
  keyboard?: number;
};
/** Where a view lies within the one around it. */
export type Frame = { x: number; y: number; width: number; height: number };

/** Lower than this are phones with a button below the screen, or on it. */
const LOW = 700;

/** What the system's bar at the top, its buttons at the bottom and its keyboard cover. */
export function coversOf({ height, platform }: Screen) {
  const [top, bottom, keyboard] =
    height >= LOW ? [47, 34, 336] : platform === 'ios' ? [20, 0, 260] : [24, 48, 298];
  return { insets: { top, right: 0, bottom, left: 0 }, keyboard };
}

/** Of each point. */
export const PIXELS = 3;

// As React Native sets it, for the sake of what was built on its older faults.
const config = Yoga.Config.create();
config.setErrata(Errata.All);
config.setPointScaleFactor(PIXELS);

const ALIGN = {
  auto: Align.Auto,
  'flex-start': Align.FlexStart,
  center: Align.Center,
  'flex-end': Align.FlexEnd,
  stretch: Align.Stretch,
  baseline: Align.Baseline,
  'space-between': Align.SpaceBetween,
  'space-around': Align.SpaceAround,
  'space-evenly': Align.SpaceEvenly,
};
const JUSTIFY = {
  'flex-start': Justify.FlexStart,
  center: Justify.Center,
  'flex-end': Justify.FlexEnd,
  'space-between': Justify.SpaceBetween,
  'space-around': Justify.SpaceAround,
  'space-evenly': Justify.SpaceEvenly,
};
const DIRECTION = {
  row: FlexDirection.Row,
  column: FlexDirection.Column,
  'row-reverse': FlexDirection.RowReverse,
  'column-reverse': FlexDirection.ColumnReverse,
};
const WRAP = { wrap: Wrap.Wrap, nowrap: Wrap.NoWrap, 'wrap-reverse': Wrap.WrapReverse };
const POSITION = {
  absolute: PositionType.Absolute,
  relative: PositionType.Relative,
  static: PositionType.Static,
};
const DISPLAY = { none: Display.None, flex: Display.Flex, contents: Display.Contents };
const OVERFLOW = { hidden: Overflow.Hidden, scroll: Overflow.Scroll, visible: Overflow.Visible };
const SIDES = {
  Left: Edge.Left,
  Right: Edge.Right,
  Top: Edge.Top,
  Bottom: Edge.Bottom,
  Start: Edge.Start,
  End: Edge.End,
};
const AROUND = { '': Edge.All, Horizontal: Edge.Horizontal, Vertical: Edge.Vertical, ...SIDES };

/** Each style that moves or sizes a view, and what it does to its node. */
const STYLES: Record<string, (node: Node, value: Foreign) => void> = {
  alignContent: (node, value: keyof typeof ALIGN) => node.setAlignContent(ALIGN[value]),
  alignItems: (node, value: keyof typeof ALIGN) => node.setAlignItems(ALIGN[value]),
  alignSelf: (node, value: keyof typeof ALIGN) => node.setAlignSelf(ALIGN[value]),
  aspectRatio: (node, value) => node.setAspectRatio(value),
  columnGap: (node, value) => node.setGap(Gutter.Column, value),
  display: (node, value: keyof typeof DISPLAY) => node.setDisplay(DISPLAY[value]),
  flex: (node, value) => node.setFlex(value),
  flexBasis: (node, value) => node.setFlexBasis(value),
  flexDirection: (node, value: keyof typeof DIRECTION) => node.setFlexDirection(DIRECTION[value]),
  flexGrow: (node, value) => node.setFlexGrow(value),
  flexShrink: (node, value) => node.setFlexShrink(value),
  flexWrap: (node, value: keyof typeof WRAP) => node.setFlexWrap(WRAP[value]),
  gap: (node, value) => node.setGap(Gutter.All, value),
  height: (node, value) => node.setHeight(value),
  inset: (node, value) => node.setPosition(Edge.All, value),
  justifyContent: (node, value: keyof typeof JUSTIFY) => node.setJustifyContent(JUSTIFY[value]),
  maxHeight: (node, value) => node.setMaxHeight(value),
  maxWidth: (node, value) => node.setMaxWidth(value),
  minHeight: (node, value) => node.setMinHeight(value),
  minWidth: (node, value) => node.setMinWidth(value),
  overflow: (node, value: keyof typeof OVERFLOW) => node.setOverflow(OVERFLOW[value]),
  position: (node, value: keyof typeof POSITION) => node.setPositionType(POSITION[value]),
  rowGap: (node, value) => node.setGap(Gutter.Row, value),
  width: (node, value) => node.setWidth(value),
};
for (const [side, edge] of Object.entries(SIDES))
  STYLES[side.toLowerCase()] = (node, value) => node.setPosition(edge, value);
for (const [side, edge] of Object.entries(AROUND)) {
  STYLES[`margin${side}`] = (node, value) => node.setMargin(edge, value);
  STYLES[`padding${side}`] = (node, value) => node.setPadding(edge, value);
  STYLES[`border${side}Width`] = (node, value) => node.setBorder(edge, value);
}

/** What the system draws by itself is as large as it likes. */
const OWN_SIZE = { Switch: { width: 51, height: 31 }, DateTimePicker: { width: 320, height: 216 } };

export const isText = ({ kind }: View) => kind === 'RCTText';
export const isField = ({ kind }: View) => kind.includes('TextInput');
export const isDrawing = ({ kind }: View) => kind.startsWith('RNSVGSvgView');
export const isSheet = ({ kind, children }: View) => kind.includes('ModalHostView') && children.length > 0;
/** Lies above the whole screen. */
export const isWindow = (view: View) =>
  isSheet(view) || (view.kind === 'RNSFullWindowOverlay' && view.children.length > 0);
export const isHeader = ({ kind }: View) => kind === 'RNSScreenStackHeaderConfig';
const isRoute = ({ kind }: View) => kind === 'RNSScreen' || kind === 'RNSModalScreen';
/** Leaves a strip of the screen beneath it in sight. */
const isCard = ({ props }: View, { platform }: Screen) =>
  platform === 'ios' && ['modal', 'pageSheet', 'formSheet'].includes(props.stackPresentation);

/** Of an iPad's window it covers only the middle. */
const CARD_MAX_WIDTH = 704;

/** The views that have a place of their own: not the letters of a text, nor the lines of a drawing. */
export const placedIn = (view: View) =>
  isText(view) || isField(view) || isDrawing(view) ? [] : view.children;

/** What a field shows, as a text. */
export function textIn(field: View): View {
  const { text, placeholder = ' ', color, placeholderTextColor } = field.props;
  const letters = { ...field, kind: 'RCTRawText', props: { text: text || placeholder } };
  const props = { ...field.props, color: text ? color : placeholderTextColor };
  return { ...field, kind: 'RCTText', props, children: [letters] };
}

function headerHeight(route: View, screen: Screen): number {
  const header = [route, ...route.children].flatMap(({ children }) => children).find(isHeader);
  if (!header || header.props.hidden || header.props.translucent) return 0;
  if (isCard(route, screen)) return 56;
  return coversOf(screen).insets.top + (screen.platform === 'ios' ? 44 : 56);
}

/** Lays out what is shown by the engine that phones have for it. Browsers have another. */
export function layOut(shown: View[], screen: Screen): Map<number, Frame> {
  const frames = new Map<number, Frame>();
  const { insets: around } = coversOf(screen);

  function nodeOf(view: View, header = 0, insets = around): Node {
    const node = Yoga.Node.create(config);
    for (const [name, value] of Object.entries(view.props))
      if (value !== undefined && value !== null) STYLES[name]?.(node, value);
    for (const [kind, { width, height }] of Object.entries(OWN_SIZE))
      if (view.kind.endsWith(kind)) {
        node.setWidth(width);
        node.setHeight(height);
      }
    if (isText(view) || isField(view)) {
      const text = isField(view) ? textIn(view) : view;
      const wraps = isText(view) || view.props.multiline;
      node.setMeasureFunc((most, mode) => {
        const room = mode === MeasureMode.Undefined || !wraps ? Infinity : most;
        const { width, height } = paragraphIn(text, room, screen);
        const drawn = Math.ceil(width * PIXELS) / PIXELS;
        return {
          width:
            mode === MeasureMode.Exactly ? most : mode === MeasureMode.AtMost ? Math.min(drawn, most) : drawn,
          height: Math.ceil(height * PIXELS) / PIXELS,
        };
      });
    }
    if (isWindow(view)) {
      node.setPositionType(PositionType.Absolute);
      node.setWidth(screen.width);
      // Sheets stand on the keyboard; it may cover the margin that they keep from the system's buttons.
      node.setHeight(screen.height - Math.max(0, (screen.keyboard ?? 0) - around.bottom));
    }
    if (isHeader(view)) node.setHeight(header);
    if (view.kind === 'RNCSafeAreaView') {
      if (view.props.edges.top !== 'off') node.setPadding(Edge.Top, insets.top);
      if (view.props.edges.bottom !== 'off') node.setPadding(Edge.Bottom, insets.bottom);
    }
    const below = isRoute(view) ? headerHeight(view, screen) : header;
    if (isRoute(view)) node.setPadding(Edge.Top, below);
    const card = isRoute(view) && isCard(view, screen);
    if (card) {
      node.setPosition(Edge.Top, around.top + 10);
      const aside = Math.max(0, (screen.width - CARD_MAX_WIDTH) / 2);
      node.setPosition(Edge.Left, aside);
      node.setPosition(Edge.Right, aside);
    }
    const inside = card ? { ...insets, top: 0 } : insets;
    placedIn(view).forEach((child, index) => node.insertChild(nodeOf(child, below, inside), index));
    return node;
  }

  function note(view: View, node: Node) {
    const { left, top, width, height } = node.getComputedLayout();
    frames.set(view.tag, { x: left, y: top, width, height });
    placedIn(view).forEach((child, index) => note(child, node.getChild(index)));
  }

  const root = Yoga.Node.create(config);
  root.setWidth(screen.width);
  root.setHeight(screen.height);
  shown.forEach((view, index) => root.insertChild(nodeOf(view), index));
  root.calculateLayout(screen.width, screen.height);
  shown.forEach((view, index) => note(view, root.getChild(index)));
  root.freeRecursive();
  return frames;
}
