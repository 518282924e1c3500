import type { Engine, Foreign } from './engine.ts';

export type View = {
  tag: number;
  kind: string;
  props: Record<string, Foreign>;
  children: View[];
  /** What the renderer knows it by. */
  instance: unknown;
};

export const WINDOW = { width: 390, height: 844 };
const INSETS = { top: 47, right: 0, bottom: 34, left: 0 };
/** Once up, it stays: the harder case for every tap that follows. */
export const KEYBOARD = { screenX: 0, screenY: 508, width: WINDOW.width, height: WINDOW.height - 508 };
export const PLACE = { insets: INSETS, frame: { x: 0, y: 0, ...WINDOW } };

export const withAll = (view: View): View[] => [view, ...view.children.flatMap(withAll)];

/** Takes the tree of views in place of a screen. It has no layout: everything is as large as it asks to be. */
export function startViews({ globals, guarded, give, later }: Engine) {
  let shown: View[] = [];
  let handle: Foreign = null;
  let told = false;
  const known = new Set<number>();
  /** Which windows above the screen are open. */
  const windows = new Map<number, boolean>();

  const tell = (view: View, event: string, data: object = {}) =>
    guarded(() => handle?.(view.instance, event, give({ target: view.tag, ...data })))();

  const sizeOf = ({ props: { width, height, flex } }: View) => ({
    width: typeof width === 'number' ? width : WINDOW.width,
    height: typeof height === 'number' ? height : flex ? WINDOW.height : 48,
  });

  /** Tells each new view what it waits for before it shows its content. */
  function welcome(view: View) {
    if (!known.has(view.tag)) {
      known.add(view.tag);
      if (view.props.onLayout) tell(view, 'topLayout', { layout: { x: 0, y: 0, ...sizeOf(view) } });
      if (view.kind === 'RNCSafeAreaProvider') tell(view, 'topInsetsChange', PLACE);
    }
    if (view.kind.includes('ModalHostView') && windows.get(view.tag) !== view.props.visible) {
      windows.set(view.tag, view.props.visible);
      tell(view, view.props.visible ? 'topShow' : 'topDismiss');
    }
    view.children.forEach(welcome);
  }

  function show(views: View[]) {
    shown = views;
    if (told) return;
    told = true;
    later(() => {
      told = false;
      shown.forEach(welcome);
    });
  }

  const measure = (view: View, answer: Foreign) => {
    const { width, height } = sizeOf(view);
    later(() => answer(0, 0, width, height, 0, 0));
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
    completeRoot: (_root: number, views: View[]) => show(views),
    registerEventHandler: (handler: Foreign) => (handle = handler),
    measure,
    measureInWindow: measure,
    measureLayout: (view: View, _parent: View, _failed: unknown, answer: Foreign) => measure(view, answer),
    dispatchCommand: (view: View, command: string) => {
      if (command === 'focus') tell(view, 'topFocus');
      if (command === 'blur') tell(view, 'topBlur');
    },
    findNodeAtPoint: (_view: View, _x: number, _y: number, answer: Foreign) => answer(null),
    findShadowNodeByTag_DEPRECATED: (tag: number) => shown.flatMap(withAll).find((view) => view.tag === tag),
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
    shown.flatMap(withAll).find(({ children }) => children.some((child) => child.tag === tag));

  const contains = (view: View, other: View): boolean => {
    const parent = parentOf(other);
    return parent !== undefined && (parent.tag === view.tag || contains(view, parent));
  };

  /** The middle of a key, in a pad of equal rows of equal keys. */
  function placeIn(key: View) {
    const row = parentOf(key);
    const pad = row && parentOf(row);
    if (!pad) throw new Error('A key lies in no pad.');
    const middle = (part: View, { children }: View) =>
      (children.findIndex(({ tag }) => tag === part.tag) + 0.5) / children.length;
    const { width, height } = sizeOf(pad);
    return { pageX: width * middle(key, row), pageY: height * middle(row, pad) };
  }

  return { tell, sizeOf, measure, parentOf, contains, placeIn, shown: () => shown };
}

export type Views = ReturnType<typeof startViews>;
