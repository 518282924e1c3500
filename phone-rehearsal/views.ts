import type { Engine, Foreign } from './engine.ts';
import { type Frame, INSETS, isWindow, layOut, type Screen } from './layout.ts';

export type View = {
  tag: number;
  kind: string;
  props: Record<string, Foreign>;
  children: View[];
  /** What the renderer knows it by. */
  instance: unknown;
};

export const placeOn = ({ width, height }: Screen) => ({
  insets: INSETS,
  frame: { x: 0, y: 0, width, height },
});

export const withAll = (view: View): View[] => [view, ...view.children.flatMap(withAll)];

/** Takes the tree of views in place of a screen, and lays it out. */
export function startViews({ globals, guarded, give, later }: Engine, screen: Screen) {
  let shown: View[] = [];
  let frames = new Map<number, Frame>();
  let handle: Foreign = null;
  let told = false;
  const known = new Set<number>();
  const toldFrames = new Map<number, string>();
  /** Which windows above the screen are open. */
  const windows = new Map<number, boolean>();

  const tell = (view: View, event: string, data: object = {}) =>
    guarded(() => handle?.(view.instance, event, give({ target: view.tag, ...data })))();

  const frameOf = ({ tag }: View) => frames.get(tag) ?? { x: 0, y: 0, width: 0, height: 0 };

  /** Where a view lies on the screen. */
  function placeOf(view: View): Frame {
    const frame = frameOf(view);
    if (isWindow(view)) return { ...frame, x: 0, y: 0 };
    const parent = parentOf(view);
    const around = parent ? placeOf(parent) : { x: 0, y: 0 };
    return { ...frame, x: around.x + frame.x, y: around.y + frame.y };
  }

  function tellFrame(view: View) {
    const layout = frameOf(view);
    const told = JSON.stringify(layout);
    if (toldFrames.get(view.tag) === told) return;
    toldFrames.set(view.tag, told);
    tell(view, 'topLayout', { layout });
  }

  /** Tells each new view what it waits for before it shows its content. */
  function welcome(view: View) {
    if (!known.has(view.tag)) {
      known.add(view.tag);
      if (view.kind === 'RNCSafeAreaProvider') tell(view, 'topInsetsChange', placeOn(screen));
    }
    if (view.props.onLayout) tellFrame(view);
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
      frames = layOut(shown, screen);
      shown.forEach(welcome);
    });
  }

  const measure = (view: View, answer: Foreign) => {
    const { x, y, width, height } = placeOf(view);
    later(() => answer(0, 0, width, height, x, y));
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
    completeRoot: (_root: number, views: View[]) => show(views),
    registerEventHandler: (handler: Foreign) => (handle = handler),
    measure,
    measureInWindow,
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

  function middleOf(view: View) {
    const { x, y, width, height } = placeOf(view);
    return { pageX: x + width / 2, pageY: y + height / 2 };
  }

  return { tell, measure, parentOf, contains, middleOf, shown: () => shown, frames: () => frames };
}

export type Views = ReturnType<typeof startViews>;
