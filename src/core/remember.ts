/** Computes again only when an argument has changed, so that results keep their identity. */
export function remember<A extends readonly unknown[], R>(make: (...args: A) => R): (...args: A) => R {
  let last: { args: A; result: R } | undefined;
  return (...args) => {
    if (!last || args.some((value, index) => !Object.is(value, last?.args[index])))
      last = { args, result: make(...args) };
    return last.result;
  };
}
