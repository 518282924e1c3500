/**
 * What is typed on the calculator keypad: plain text over digits, "." and these four signs (U+2212, U+00D7, U+00F7). A ","
 * is a point that was typed as a grouping sign, and a third digit after it makes a group of it.
 */
const OPS = ['+', '−', '×', '÷'] as const;

export type Op = (typeof OPS)[number];

const MAX_DIGITS = 15;
/** Of the number after × or ÷, which is no money: 5.5 hours, a tax of 1.0825. */
const FACTOR_DECIMALS = 4;

export function isOp(char: string | undefined): char is Op {
  return OPS.some((op) => op === char);
}

export function hasOp(expr: string): boolean {
  return Array.from(expr).some(isOp);
}

function currentNumber(expr: string): string {
  let start = expr.length;
  while (start > 0 && !isOp(expr[start - 1])) start -= 1;
  return expr.slice(start);
}

/**
 * The expression after one key: "0" to "9", "000", ".", ",", an operator, "del", "clear", or "=" with an amount that takes
 * the place of the last number. A key that does not fit changes nothing.
 */
export function pressKey(expr: string, key: string, decimals: number): string {
  if (key === 'del') return expr.slice(0, -1);
  if (key === 'clear') return '';

  if (isOp(key)) {
    const last = expr.at(-1);
    if (last === undefined) return '';
    return (/\d/.test(last) ? expr : expr.slice(0, -1)) + key;
  }

  const number = currentNumber(expr);
  const before = expr.slice(0, expr.length - number.length);
  if (key.startsWith('=')) return before + key.slice(1);
  const point = number.search(/[.,]/);
  const places = /[×÷]$/.test(before) ? FACTOR_DECIMALS : decimals;

  if (key === '.' || key === ',') {
    if (places === 0 || point >= 0) return expr;
    return before + (number || '0') + key;
  }

  if (!/^\d+$/.test(key)) return expr;
  const fraction = point < 0 ? 0 : number.length - point - 1;
  const digits = point < 0 ? number.length : number.length - 1;
  if (digits + key.length > MAX_DIGITS) return expr;
  if (/^[1-9]\d*,/.test(number) && fraction + key.length === 3) return before + number.replace(',', '') + key;
  if (point >= 0 && fraction + key.length > places) return expr;
  return before + (number + key).replace(/^0+(?=\d)/, '');
}

const isBlank = (number: string) => number === '' || number === '.';

type Terms = { numbers: number[]; ops: Op[] };

/** Numbers with the operators between them; a trailing operator or a lone trailing point counts for nothing. */
function termsOf(expr: string): Terms | null {
  const texts: string[] = [];
  const ops: Op[] = [];
  let number = '';
  for (const char of expr.replaceAll(',', '.')) {
    if (isOp(char)) {
      if (isBlank(number)) return null;
      texts.push(number);
      ops.push(char);
      number = '';
    } else if (/[\d.]/.test(char)) {
      number += char;
    } else {
      return null;
    }
  }
  if (isBlank(number)) ops.pop();
  else texts.push(number);

  const numbers = texts.map(Number);
  return numbers.every(Number.isFinite) ? { numbers, ops } : null;
}

/** Halves go up, also where their binary form lies just below: half of 4.81 is 2.41. */
function roundTo(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return Math.round(Number((value * scale).toPrecision(15))) / scale + 0;
}

/** The value, × and ÷ before + and −, rounded once at the end; null when it has none (a division by zero, a foreign sign). */
export function evalAmount(expr: string, decimals: number): number | null {
  const terms = termsOf(expr);
  if (!terms) return null;

  const [first = 0, ...rest] = terms.numbers;
  let sum = 0;
  let product = first;
  for (const [index, number] of rest.entries()) {
    const op = terms.ops[index];
    if (op === '×') product *= number;
    else if (op === '÷') {
      if (number === 0) return null;
      product /= number;
    } else {
      sum += product;
      product = op === '−' ? -number : number;
    }
  }
  return roundTo(sum + product, decimals);
}

/** The expression with spaced operators and grouped digits, its fractions as typed. */
export function formatExpr(expr: string, groupSeparator: string, decimalSeparator: string): string {
  return expr
    .replace(/[+−×÷]/g, ' $& ')
    .replace(/(\d+)([.,]?)(\d*)/g, (_number, whole: string, point: string, fraction: string) => {
      const grouped = whole.replace(/\B(?=(\d{3})+$)/g, groupSeparator);
      return grouped + (point && decimalSeparator) + fraction;
    });
}
