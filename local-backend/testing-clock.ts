const systemNow = Date.now;
let ahead = 0;

Date.now = () => systemNow() + ahead;
globalThis.Date = new Proxy(Date, {
  construct: (date, parts, made) =>
    Reflect.construct(date, parts.length > 0 ? parts : [date.now()], made) as object,
});

/** Sets the clock of this process, and with it the embedded database's; time flows on from there. */
export function setClock(moment: string) {
  ahead = Date.parse(moment) - systemNow();
}
