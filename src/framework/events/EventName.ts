declare const DATA: unique symbol;

/** The name of an event that carries a `T`. At run time it is a plain string. */
export type EventWith<T> = string & { readonly [DATA]: T };

/** What the event carries; an event named by a plain string carries nothing. */
export type DataOf<Name extends string> = Name extends EventWith<infer T> ? T : undefined;

/** The arguments that follow the name when the event is fired. */
export type DataArgs<Name extends string> = Name extends EventWith<infer T> ? [data: T] : [];

/** Declares an event with a payload: `MAIL_REWARD_SC: withData<OpttMaillSC>('MAIL_REWARD_SC')`. */
export const withData = <T>(name: string) => name as EventWith<T>;
