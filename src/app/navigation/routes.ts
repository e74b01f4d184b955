/**
 * All screens of the app, each with the values that it is opened with. A feature adds its own beside its manifest:
 * `declare module '../app/navigation/routes' { interface Routes extends RoutesOf<typeof screens> {} }`
 */
export interface Routes {}

/** The route keys of a manifest, and what their screens take from `route.params`. */
export type RoutesOf<Screens extends Record<string, { component: () => unknown }>> = {
  [Key in keyof Screens]: ParamsOf<ReturnType<Screens[Key]['component']>>;
};

// biome-ignore lint/suspicious/noExplicitAny: what a screen draws does not matter here
type ParamsOf<Component> = Component extends (props: infer Props) => any
  ? Props extends { route: { params?: unknown } }
    ? Data<Props['route']['params']>
    : undefined
  : undefined;

/** Parameters are data: nobody can give a function along. What is chosen on a screen comes back by `asker.ts`. */
type Data<Params> = {
  [Key in keyof Params]: Extract<Params[Key], (...given: never[]) => unknown> extends never
    ? Params[Key]
    : never;
};

export type Route = keyof Routes;

/** What follows the route when its screen is opened: nothing, when the screen can do without. */
export type Values<Name extends Route> = undefined extends Routes[Name]
  ? [params?: Routes[Name]]
  : [params: Routes[Name]];

/** The screens that can be opened with these values, for routes that are chosen at run time. */
export type RouteTaking<Params> = {
  [Key in Route]: Params extends Routes[Key] ? Key : never;
}[Route];

declare global {
  namespace ReactNavigation {
    interface RootParamList extends Routes {}
  }
}
