// The tree of views as the app's scripts build it. There is no layout: every view counts as large as the window, and what
// scrolls in it is lower, since a list draws no row that lies far below the window. Who asks where a view lies hears of one
// long column, in which every view without others in it takes a line.
const { nothing } = require('./answers.js');

const WINDOW = { x: 0, y: 0, width: 412, height: 915 };
const SCROLLED = { ...WINDOW, height: 60 };
const FRAME = [WINDOW.x, WINDOW.y, WINDOW.width, WINDOW.height];
const LINE_HEIGHT = 40;
const FRAME_MS = 16;

exports.createViews = ({ node, state, later }) => {
  /** By tag, which a view keeps while its object changes. */
  const newest = new Map();
  const roots = new Map();
  const greeted = new Set();
  /** When an animation has moved each view last, in `shownMs` and by its tag. */
  const movedAt = new Map();
  let dispatch;
  let changedAt = 0;

  /** The time of whoever looks at the screen. A phone that is too busy to draw shows him nothing new. */
  let shownMs = 0;
  let frameAt = node.now();
  function drawFrame() {
    const now = node.now();
    shownMs += Math.min(now - frameAt, 2 * FRAME_MS);
    frameAt = now;
  }
  node.setTimer(drawFrame, FRAME_MS, true);

  const withProps = (props, changes = {}) =>
    Object.fromEntries(Object.entries({ ...props, ...changes }).filter(([, value]) => value != null));
  /** The scripts get an empty object for each view, and hand it back. */
  const make = (view) => {
    const handle = {};
    state.set(handle, view);
    newest.set(view.tag, handle);
    return handle;
  };
  const change = (handle, props, children) => {
    const view = state.get(handle);
    return make({ ...view, props: withProps(view.props, props), children: [...(children ?? view.children)] });
  };

  const send = (view, event, data) => void later(() => dispatch(view.instance, event, { target: view.tag, ...data }));

  const all = () => [...roots.values()].flat().map((handle) => state.get(handle));
  const childrenOf = (view) => view.children.map((handle) => state.get(handle));

  /** What each view tells once, when it has come to the screen. */
  function greet(views, layout = WINDOW) {
    for (const view of views) {
      if (!greeted.has(view.tag)) {
        greeted.add(view.tag);
        if (view.props.onLayout) send(view, 'topLayout', { layout: { ...layout } });
        if (view.props.onShow) send(view, 'topShow', {});
      }
      greet(childrenOf(view), view.viewName === 'RCTScrollView' ? SCROLLED : layout);
    }
  }

  /** By tag; null when a view has changed since. */
  let places = null;
  function placeAll() {
    places = new Map();
    let bottom = 0;
    const place = (view) => {
      if (view.props.display === 'none') return;
      const top = bottom;
      childrenOf(view).forEach(place);
      if (bottom === top) bottom += LINE_HEIGHT;
      places.set(view.tag, [WINDOW.x, top, WINDOW.width, bottom - top]);
    };
    all().forEach(place);
  }
  function placeOf({ tag }) {
    if (!places) placeAll();
    return places.get(tag) ?? [0, 0, 0, 0];
  }

  const measures = {
    measure: (_view, done) => done(...FRAME, 0, 0),
    measureInWindow: (_view, done) => done(...FRAME),
    measureLayout: (_view, _relativeTo, _fail, done) => done(...FRAME),
    getBoundingClientRect: (handle) => placeOf(state.get(handle)),
    setNativeProps: nothing,
  };
  return {
    window: WINDOW,
    all,
    childrenOf,
    send,
    placeOf,
    changedAt: () => changedAt,
    shownMs: () => shownMs,
    movedAt: ({ tag }) => movedAt.get(tag) ?? 0,

    /** What only fades or flickers stays in its place. */
    animate({ shadowNodeWrapper, updates }) {
      if (Object.keys(updates).some((name) => name !== 'opacity'))
        movedAt.set(state.get(shadowNodeWrapper).tag, shownMs);
    },

    /** The renderer of React Native draws with this. */
    manager: {
      ...measures,
      createNode: (tag, viewName, _rootTag, props, instance) =>
        make({ tag, viewName, props: withProps(props), instance, children: [] }),
      cloneNode: (handle) => change(handle),
      cloneNodeWithNewChildren: (handle, children = []) => change(handle, {}, children),
      cloneNodeWithNewProps: (handle, props) => change(handle, props),
      cloneNodeWithNewChildrenAndProps: (handle, props) => change(handle, props, []),
      appendChild: (parent, child) => void state.get(parent).children.push(child),
      createChildSet: () => [],
      appendChildToSet: (set, child) => void set.push(child),
      completeRoot(rootTag, set) {
        changedAt = node.now();
        places = null;
        roots.set(rootTag, set);
        greet(all());
      },
      registerEventHandler(handler) {
        dispatch = handler;
      },
      findShadowNodeByTag_DEPRECATED: (tag) => newest.get(tag) ?? null,
      findNodeAtPoint: (handle, _x, _y, done) => done(state.get(handle).instance),
      compareDocumentPosition: () => 0,
      configureNextLayoutAnimation: nothing,
      sendAccessibilityEvent: nothing,
      dispatchCommand: nothing,
      setIsJSResponder: nothing,
      unstable_DefaultEventPriority: 32,
      unstable_DiscreteEventPriority: 2,
      unstable_ContinuousEventPriority: 8,
      unstable_IdleEventPriority: 268435456,
      unstable_getCurrentEventPriority: () => 32,
    },

    /** The same for elements that the app holds. */
    dom: { ...measures, linkRootNode: () => null, isConnected: () => true },
  };
};
