import { TextDecoder } from 'node:util';

import type { Language } from './dictionaries';
import en from './en.json';
import ja from './ja.json';
import ko from './ko.json';
import vi from './vi.json';
import zhCN from './zh-CN.json';
import zhHK from './zh-HK.json';

type Texts = Record<string, string>;

const english: Texts = en;
const dictionaries: Texts[] = [en, vi, zhHK, zhCN, ja, ko];

/** The Han characters of a two-byte character set. */
function hanOf(charset: string, firstTrail: number): Set<string> {
  const bytes: number[] = [];
  for (let lead = 0xa1; lead < 0xff; lead++)
    for (let trail = firstTrail; trail < 0xff; trail++) bytes.push(lead, trail, 0x20);
  return new Set(new TextDecoder(charset).decode(Uint8Array.from(bytes)).match(/\p{Script=Han}/gu));
}

// Each set holds the forms that its own language writes: 资 simplified, 資 traditional, 収 Japanese.
const simplified = hanOf('gbk', 0xa1);
const traditional = hanOf('big5', 0x40);
const japanese = hanOf('euc-jp', 0xa1);

// Latin letters stand in every language, in names and units; so foreign sentences are told by their words.
const markedLetter = '[À-ÖØ-öø-ɏḀ-ỿ]';
const languages: { code: Language; texts: Texts; foreign: RegExp; han?: Set<string> }[] = [
  {
    code: 'en',
    texts: en,
    foreign: new RegExp(`[^\\P{L}\\p{scx=Latn}]|${markedLetter}.* .*${markedLetter}`, 'u'),
  },
  { code: 'vi', texts: vi, foreign: /[^\P{L}\p{scx=Latn}]|\b(the|you|your|and|with|this|is)\b/iu },
  { code: 'zh-HK', texts: zhHK, foreign: beyond('Hani'), han: traditional },
  { code: 'zh-CN', texts: zhCN, foreign: beyond('Hani'), han: simplified },
  { code: 'ja', texts: ja, foreign: beyond('Hani', 'Hira', 'Kana'), han: japanese },
  { code: 'ko', texts: ko, foreign: beyond('Hang') },
];

/** Letters of other scripts, Latin letters with marks as in Vietnamese, or two small English words in a row. */
function beyond(...scripts: string[]): RegExp {
  const own = scripts.map((script) => `\\p{scx=${script}}`).join('');
  return new RegExp(`[^\\P{L}\\p{scx=Latn}${own}]|${markedLetter}|\\b[a-z]+ [a-z]+\\b`, 'u');
}

/** What callers pass to the texts whose variables differ from language to language. */
const passed: Record<string, string[]> = {
  'flow.chart.weekLabel': ['d', 'm', 'name'],
  'flow.chart.cycleLabel': ['m', 'name'],
  'flow.cats.deleteMergePick': ['count', 'name'],
};

/** A value, or what follows a number: "{{count}} {{count:entry|entries}}". */
const variable = /\{\{(\w+)(?::[^{}|]*\|[^{}|]*)?\}\}/g;
const variablesOf = (text = '') => [...new Set(Array.from(text.matchAll(variable), ([, name = '']) => name))];
const wordsOf = (text = '') => text.replace(variable, '·');
const itemsOf = (text = '') => wordsOf(text).split('|').length;

/** What an English text tells to press or where it leads: tap “Save”. */
const told = /\b(?:tap|choose|use|record|marked|to|under) [“"]([^“”"{}]+)[”"]/gi;
/** What stands on a button, without the count behind it: "Closed ({{count}})". */
const labelOf = (text = '') => text.replace(/ ?[(（]{{\w+}}[)）]$/, '');

describe.each(languages)('the $code dictionary', ({ code, texts, foreign, han }) => {
  const keysWhere = (isFaulty: (text: string, key: string) => boolean) =>
    Object.keys(texts).filter((key) => isFaulty(texts[key] ?? '', key));

  it('has the keys of the English one, each with a text', () => {
    expect(Object.keys(texts).sort()).toEqual(Object.keys(english).sort());
    expect(keysWhere((text) => !text.trim())).toEqual([]);
  });

  it('uses the variables that callers pass, and no other braces', () => {
    const faulty = keysWhere((text, key) => {
      const used = variablesOf(text);
      const known = passed[key] ?? variablesOf(english[key]);
      return (
        used.some((name) => !known.includes(name)) ||
        (!(key in passed) && used.length < known.length) ||
        /[{}]/.test(wordsOf(text))
      );
    });
    expect(faulty).toEqual([]);
  });

  it('keeps the number of items in lists that code picks from', () => {
    const faulty = keysWhere(
      (text, key) => key !== 'flow.starterTags' && itemsOf(text) !== itemsOf(english[key]),
    );
    expect(faulty).toEqual([]);
  });

  it('names the product wherever the English text does', () => {
    const names = (text = '') => text.includes('Halcyra');
    expect(keysWhere((text, key) => names(text) !== names(english[key]))).toEqual([]);
  });

  it('calls buttons and sections by what stands on them', () => {
    const faulty = keysWhere((text, key) => {
      const sentence = text.replaceAll('『', '「').replaceAll('』', '」');
      const isNamed = (label = '') =>
        Object.keys(english).some(
          (other) => labelOf(english[other]) === label && sentence.includes(labelOf(texts[other])),
        );
      return Array.from(english[key]?.matchAll(told) ?? []).some(([, label]) => !isNamed(label));
    });
    expect(faulty).toEqual([]);
  });

  it('has no text left in another language', () => {
    const isForeignHan = (sign: string) =>
      !han?.has(sign) && [simplified, traditional, japanese].some((set) => set.has(sign));
    // Names are the same everywhere, abbreviations nearly; Vietnamese shares single words with English.
    const mayBeEnglish = (text: string, key: string) =>
      /^[A-Z]{2,3}$/.test(text) ||
      dictionaries.every((other) => other[key] === text) ||
      (code === 'vi' && !text.includes(' '));
    const faulty = keysWhere((text, key) => {
      const words = wordsOf(text);
      if (foreign.test(words) || words.match(/\p{Script=Han}/gu)?.some(isForeignHan)) return true;
      return code !== 'en' && text === english[key] && /\p{L}/u.test(words) && !mayBeEnglish(text, key);
    });
    expect(faulty).toEqual([]);
  });
});
