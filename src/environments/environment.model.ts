/** What a build fixes; everything that differs between institutions stands in `app-config.json`. */
export interface Environment {
  readonly production: boolean;
  readonly connectingEnv: 'DEV' | 'QA' | 'UAT' | 'PROD';
  readonly appVersion: string;
  readonly enableRouteTracing: boolean;
  readonly enableKVRSave: boolean;
  readonly overrideSideNavLogo: boolean;
  readonly devConfig: {
    readonly menaExchanges: readonly { readonly value: string; readonly viewValue: string }[];
    readonly features: { readonly alerts: boolean };
    /** Decimals of order quantities. */
    readonly decimals: {
      readonly order: {
        readonly fractional: number;
        readonly spotFractional: number;
        readonly crypto: number;
        readonly cfd: number;
        readonly fund: number;
      };
    };
  };
}
