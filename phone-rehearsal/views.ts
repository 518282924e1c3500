import type { Engine, Foreign } from './engine.ts';
import { coversOf, type Frame, isField, isSheet, isWindow, layOut, type Screen } from './layout.ts';

export type View = {
  tag: number;
  kind: string;
  props: Record<string, Foreign>;
  children: View[];
  /** What the renderer knows it by. */
  instance: unknown;
};

export const placeOn = (screen: Screen) => ({
  insets: coversOf(screen).insets,
  frame: { x: 0, y: 0, width: screen.width, height: screen.height },
});

const isScroll = ({ kind, props }: View) => kind.includes('ScrollView') && props.overflow === 'scroll';
/** What a page that knows of the keyboard leaves between it and the field. */
const FIELD_MARGIN = 32;

export const withAll = (view: View): View[] => [view, ...view.children.flatMap(withAll)];

/** Takes the tree of views in place of a screen, and lays it out. */
export function startViews({ globals, guarded, give, later }: Engine, screen: Screen) {
  let shown: View[] = [];
  let newestRoot = 0;
  let frames = new Map<number, Frame>();
  let handle: Foreign = null;
  /** The screen has changed since it was laid out. */
  let isStale = false;
  /** What each view was last told of itself. */
  const told = new Map<string, string>();
  const selfFocused = new Set<number>();
  /** Which windows above the screen are open. */
  const windows = new Map<number, boolean>();
  /** How far the content of each scroll view has moved. */
  const scrolled = new Map<number, { x: number; y: number }>();
  /** The tag of the field that takes what is typed. */
  let typingIn = 0;

  const tell = (view: View, event: string, data: object = {}) =>
    guarded(() => handle?.(view.instance, event, give({ target: view.tag, ...data })))();

  function tellNews(view: View, event: string, data: object) {
    const key = `${event} ${view.tag}`;
    const news = JSON.stringify(data);
    if (told.get(key) === news) return;
    told.set(key, news);
    tell(view, event, data);
  }

  const frameOf = ({ tag }: View) => frames.get(tag) ?? { x: 0, y: 0, width: 0, height: 0 };
  const scrolledBy = (view?: View) => (view && scrolled.get(view.tag)) ?? { x: 0, y: 0 };
  const all = () => shown.flatMap(withAll);
  /** A view as it is now: each change makes another. */
  const latest = (tag: number) => all().find((view) => view.tag === tag);

  /** Where a view lies on the screen. */
  function placeOf(view: View): Frame {
    const frame = frameOf(view);
    if (isWindow(view)) return { ...frame, x: 0, y: 0 };
    const parent = parentOf(view);
    const around = parent ? placeOf(parent) : { x: 0, y: 0 };
    const by = scrolledBy(parent);
    return { ...frame, x: around.x + frame.x - by.x, y: around.y + frame.y - by.y };
  }

  /** Only what the system's bars cover of this view counts: nothing below another bar. */
  function tellInsets(view: View) {
    const { insets, frame } = placeOn(screen);
    const top = Math.max(0, insets.top - placeOf(view).y);
    tellNews(view, 'topInsetsChange', { insets: { ...insets, top }, frame });
  }

  /** Tells each view what it waits for before it shows its content. */
  function welcome(view: View) {
    if (isField(view) && view.props.autoFocus && !selfFocused.has(view.tag)) {
      selfFocused.add(view.tag);
      later(() => focus(view));
    }
    if (view.kind === 'RNCSafeAreaProvider') tellInsets(view);
    if (view.props.onLayout) tellNews(view, 'topLayout', { layout: frameOf(view) });
    if (view.kind.includes('ModalHostView') && windows.get(view.tag) !== view.props.visible) {
      windows.set(view.tag, view.props.visible);
      tell(view, view.props.visible ? 'topShow' : 'topDismiss');
    }
    view.children.forEach(welcome);
  }

  function show(views: View[]) {
    shown = views;
    if (isStale) return;
    isStale = true;
    later(() => {
      isStale = false;
      layOutAll();
    });
  }

  function layOutAll() {
    // The keyboard goes while a sheet lies above the field, and comes back after it.
    const sheet = all().findLast(isSheet);
    const typing = (sheet ? withAll(sheet) : all()).some(({ tag }) => tag === typingIn);
    screen.keyboard = typing ? coversOf(screen).keyboard : 0;
    frames = layOut(shown, screen);
    shown.forEach(welcome);
  }

  function focus(view: View) {
    if (typingIn === view.tag) return;
    const before = latest(typingIn);
    if (before) tell(before, 'topBlur');
    typingIn = view.tag;
    tell(view, 'topFocus');
    later(() => {
      layOutAll();
      later(reveal);
    });
  }

  function blur(view: View) {
    if (typingIn === view.tag) typingIn = 0;
    tell(view, 'topBlur');
    later(layOutAll);
  }

  function scroll(view: View | undefined, x: number, y: number) {
    const content = view?.children.at(-1);
    if (!view || !content) return;
    const layoutMeasurement = frameOf(view);
    const contentSize = frameOf(content);
    const within = (wanted: number, most: number) => Math.max(0, Math.min(wanted, most));
    // A sheet stands on the keyboard, a page makes room for it at its end.
    const end = contentSize.height + (windowAround(view) ? 0 : (screen.keyboard ?? 0));
    const contentOffset = {
      x: within(x, contentSize.width - layoutMeasurement.width),
      y: within(y, end - layoutMeasurement.height),
    };
    scrolled.set(view.tag, contentOffset);
    tell(view, 'topScroll', { contentOffset, contentSize, layoutMeasurement });
  }

  /** The content around the field that one types in moves as little as shows it. */
  function reveal() {
    const field = latest(typingIn);
    let view = field;
    while (view && !isScroll(view)) view = parentOf(view);
    if (!field || !view) return;
    const low = ({ y, height }: Frame) => y + height;
    const end = windowAround(view)
      ? low(placeOf(view))
      : screen.height - (screen.keyboard ?? 0) - FIELD_MARGIN;
    const hidden = low(placeOf(field)) - end;
    if (hidden > 0) scroll(view, 0, scrolledBy(view).y + hidden);
  }

  function windowAround(view: View): View | undefined {
    const parent = parentOf(view);
    return parent && (isWindow(parent) ? parent : windowAround(parent));
  }

  /** Where the views are seen, within the one around them. */
  function framesSeen() {
    const seen = new Map(frames);
    for (const [tag, by] of scrolled) {
      const content = latest(tag)?.children.at(-1);
      if (!content) continue;
      const frame = frameOf(content);
      seen.set(content.tag, { ...frame, x: frame.x - by.x, y: frame.y - by.y });
    }
    return seen;
  }

  const measure = (view: View, answer: Foreign) => {
    const { x, y, width, height } = placeOf(view);
    later(() => answer(0, 0, width, height, x, y));
  };
  const measureLayout = (view: View, around: View, _failed: unknown, answer: Foreign) => {
    const { x, y, width, height } = placeOf(view);
    const from = placeOf(around);
    later(() => answer(x - from.x, y - from.y, width, height));
  };
  const measureInWindow = (view: View, answer: Foreign) => {
    const { x, y, width, height } = placeOf(view);
    later(() => answer(x, y, width, height));
  };
  const change = (view: View, props: object) => ({ ...view, props: { ...view.props, ...props } });

  globals.nativeFabricUIManager = {
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268_435_456,
    unstable_getCurrentEventPriority: () => 32,
    createNode: (tag: number, kind: string, _root: number, props: object, instance: unknown): View => ({
      tag,
      kind,
      props: { ...props },
      children: [],
      instance,
    }),
    cloneNode: (view: View) => ({ ...view }),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => ({ ...view, children: [...children] }),
    cloneNodeWithNewProps: change,
    cloneNodeWithNewChildrenAndProps: (view: View, ...news: [object] | [View[], object]) =>
      news.length === 1
        ? { ...change(view, news[0]), children: [] }
        : { ...change(view, news[1]), children: [...news[0]] },
    createChildSet: () => [],
    appendChild: (view: View, child: View) => {
      view.children.push(child);
      return view;
    },
    appendChildToSet: (views: View[], view: View) => void views.push(view),
    completeRoot(root: number, views: View[]) {
      if (root < newestRoot) return;
      newestRoot = root;
      show(views);
    },
    registerEventHandler: (handler: Foreign) => (handle = handler),
    measure,
    measureInWindow,
    measureLayout,
    dispatchCommand: (view: View, command: string, [x, y]: Foreign[] = []) => {
      if (command === 'focus') focus(view);
      if (command === 'blur') blur(view);
      if (command === 'scrollTo') later(() => scroll(latest(view.tag), x, y));
      if (command === 'scrollToEnd') later(() => scroll(latest(view.tag), 0, Infinity));
    },
    findNodeAtPoint: (_view: View, _x: number, _y: number, answer: Foreign) => answer(null),
    findShadowNodeByTag_DEPRECATED: latest,
    setNativeProps: (view: View, props: object) => void Object.assign(view.props, props),
    configureNextLayoutAnimation() {},
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
  };
  globals.__nativeComponentRegistry__hasComponent = () => true;
  globals.RN$LegacyInterop_UIManager_getConstants = () => give({ RNSScreen: {} });
  globals.RN$LegacyInterop_UIManager_getConstantsForViewManager = () => give({ NativeProps: {} });
  globals.RN$LegacyInterop_UIManager_getDefaultEventTypes = () => give({});

  const parentOf = ({ tag }: View) =>
    all().find(({ children }) => children.some((child) => child.tag === tag));

  const contains = (view: View, other: View): boolean => {
    const parent = parentOf(other);
    return parent !== undefined && (parent.tag === view.tag || contains(view, parent));
  };

  function middleOf(view: View) {
    const { x, y, width, height } = placeOf(view);
    return { pageX: x + width / 2, pageY: y + height / 2 };
  }

  /** Lays everything out anew, in a window of another size. */
  const follow = () => show(shown);

  return {
    tell,
    focus,
    measure,
    measureLayout,
    parentOf,
    contains,
    middleOf,
    follow,
    shown: () => shown,
    all,
    latest,
    frames: framesSeen,
  };
}

export type Views = ReturnType<typeof startViews>;
