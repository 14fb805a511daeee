// What the user sees on the screen, and what his hands can do with it.
/** A user looks that long at what a tap has brought before he presses again: longer than the app gives him to read it. */
const LOOK_MS = 600;
const QUICK_MS = 120;

exports.createHand = ({ node, views, emit }) => {
  const { all, childrenOf, send } = views;

  /** These views and all in them, without what is not drawn. */
  const within = (some) =>
    some.flatMap((view) => (view.props.display === 'none' ? [] : [view, ...within(childrenOf(view))]));

  const heard = (some) =>
    some.flatMap((view) =>
      view.props.display === 'none' || view.props.importantForAccessibility === 'no-hide-descendants'
        ? []
        : [view, ...heard(childrenOf(view))],
    );
  const named = (viewName) => within(all()).filter((view) => view.viewName === viewName);
  const find = (testId) => within(all()).find(({ props }) => props.testID === testId);
  const wordsOf = (some) =>
    some.flatMap(({ viewName, props }) => (viewName === 'RCTRawText' ? [props.text] : [])).join('\n');

  /** Takes every touch in its parent, so that nothing behind it gets one. */
  const covers = (view) => {
    const { pointerEvents } = view.props;
    return (
      ['top', 'left', 'right', 'bottom'].every((side) => view.props[side] === 0) &&
      pointerEvents !== 'none' &&
      (pointerEvents !== 'box-none' || childrenOf(view).some(covers))
    );
  };
  /**
   * The views of the uppermost dialog or screen, without those behind others: whether a touch reaches them, and when they
   * have moved last, alone or with what they are in.
   */
  function inFront(some = topDialog() ? childrenOf(topDialog()) : all(), takesTouches = true, around = 0, found = []) {
    const shown = some.filter(({ props }) => props.display !== 'none');
    for (const view of shown.slice(Math.max(0, shown.findLastIndex(covers)))) {
      const { pointerEvents } = view.props;
      const isOpen = takesTouches && pointerEvents !== 'none';
      const movedAt = Math.max(around, views.movedAt(view));
      found.push({ view, isOpen, movedAt });
      inFront(childrenOf(view), isOpen && pointerEvents !== 'box-only', movedAt, found);
    }
    return found;
  }
  const topDialog = () => named('RCTModalHostView').at(-1);

  /** Ways to use a view, from what the app's scripts listen to now. */
  const usesOf = ({ viewName, instance }) => {
    const props = instance?.stateNode?.canonical?.currentProps ?? {};
    if (viewName === 'AndroidTextInput') return props.editable === false ? [] : ['type', 'submit'];
    return [
      ...(props.onClick && props.onStartShouldSetResponder?.() ? ['press'] : []),
      ...(props.onRefresh && props.enabled !== false ? ['pull'] : []),
      ...(props.onAccessibilityAction ? (props.accessibilityActions ?? []).map(({ name }) => name) : []),
    ];
  };
  /** Since when each view has been in reach and stood still, by its tag. */
  const seenSince = new Map();
  function inReach() {
    const found = inFront().flatMap(({ view, isOpen, movedAt }) =>
      isOpen ? usesOf(view).map((use) => ({ view, use, movedAt })) : [],
    );
    for (const { view, movedAt } of found)
      seenSince.set(view.tag, Math.max(seenSince.get(view.tag) ?? views.shownMs(), movedAt));
    return found;
  }

  const nameOf = ({ viewName, props, ...view }, way) =>
    props.testID ?? props.accessibilityLabel ?? ((way === 'press' && wordsOf(within(childrenOf(view)))) || viewName);

  let usedAt = 0;
  let tappedAt = 0;
  let looksSince = 0;
  const finger = { pageX: 5, pageY: 0, locationX: 5, locationY: 5 };
  function aimAt(view) {
    const [, top, , height] = views.placeOf(view);
    finger.pageY = top + height / 2;
  }
  function tap(view, atMs) {
    tappedAt = atMs;
    looksSince = views.shownMs();
    const touch = { identifier: 0, target: view.tag, timestamp: tappedAt, ...finger };
    send(view, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
    send(view, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
  }

  const hasLookedAt = ({ tag }) => views.shownMs() - Math.max(looksSince, seenSince.get(tag)) >= LOOK_MS;

  function carryOut(view, way, words) {
    usedAt = node.now();
    if (way === 'press') {
      aimAt(view);
      tap(view, node.now());
    } else if (way === 'activate') send(view, 'topClick', {});
    else if (way === 'type') {
      send(view, 'topFocus', {});
      send(view, 'topChange', { text: words, eventCount: 1 });
    } else if (way === 'submit') send(view, 'topSubmitEditing', { text: words });
    else if (way === 'pull') send(view, 'topRefresh', {});
    else send(view, 'topAccessibilityAction', { actionName: way });
  }

  return {
    has: (testId) => find(testId) !== undefined,
    text(testId) {
      const view = testId === undefined ? null : find(testId);
      if (view === undefined) throw new Error(`There is no ${testId}`);
      return wordsOf(within(view ? [view] : all()));
    },
    isOn: (testId) => find(testId)?.props.accessibilityState?.checked === true,
    /** Whether a screen reader finds it. */
    isHeard: (testId) => heard(all()).some(({ props }) => props.testID === testId),
    /** How long the user and the screen have stood still. */
    stillForMs: () => node.now() - Math.max(usedAt, views.changedAt()),
    textInFront: () => wordsOf(inFront().map(({ view }) => view)),

    /** Everything in reach of a finger or a screen reader, as JSON. */
    controls: () =>
      JSON.stringify(
        inReach().map(({ view, use: way }) => ({
          tag: view.tag,
          use: way,
          name: nameOf(view, way),
        })),
      ),
    /** Gives false when nothing in reach can be used that way, and while the user still looks at what he will press. */
    use(target, way, words) {
      const found = inReach().find(
        ({ view, use: offered }) =>
          (offered === way || (offered === 'press' && way === 'activate')) &&
          (view.props.testID === target || view.tag === target),
      );
      if (!found || (way === 'press' && !hasLookedAt(found.view))) return false;
      carryOut(found.view, way, words);
      return true;
    },
    /**
     * A second tap where this control now is: in the place of the last one, or elsewhere. A quick one was so however late
     * a busy machine is. Gives false when nobody can.
     */
    tapAgain(testId, isElsewhere, isQuick) {
      const hit = inReach().find(({ view, use: way }) => way === 'press' && view.props.testID === testId);
      if (!hit) return false;
      usedAt = node.now();
      if (isElsewhere) aimAt(hit.view);
      tap(hit.view, isQuick ? Math.min(usedAt, tappedAt + QUICK_MS) : usedAt);
      return true;
    },
    /** A screen reader's press, which needs no place. */
    activate(testId) {
      carryOut(find(testId), 'activate');
    },
    /** The phone's back button; a dialog gets it before the app. */
    back() {
      usedAt = node.now();
      if (topDialog()) send(topDialog(), 'topRequestClose', {});
      else emit('hardwareBackPress', {});
    },
  };
};
