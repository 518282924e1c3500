// A browser that translates the page puts elements of its own where texts stood. An amount must not come out as another one,
// what stands beside other content could no longer be changed or taken away by the app, and a drawing would lose its labels:
// these are left as they are, and all other texts may be translated.

const isKept = (text: Text, parent: Element) =>
  /\d/.test(text.data) || parent.childNodes.length > 1 || parent instanceof SVGElement;

function keepIn(changed: Node) {
  const texts = document.createTreeWalker(changed, NodeFilter.SHOW_TEXT);
  for (let text: Node | null = texts.currentNode; text; text = texts.nextNode())
    if (text instanceof Text && text.parentElement && isKept(text, text.parentElement))
      text.parentElement.setAttribute('translate', 'no');
}

export function keepFigures() {
  new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes)
      for (const changed of type === 'characterData' ? [target] : addedNodes) keepIn(changed);
  }).observe(document.body, { subtree: true, childList: true, characterData: true });
}
