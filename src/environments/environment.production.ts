import { commonEnvironment } from './environment.common';
import { Environment } from './environment.model';

/** Reads the copy of `app-config.json` that the institution publishes, unless the shipped one says otherwise. */
export const environment: Environment = { ...commonEnvironment, production: true, connectingEnv: 'PROD' };
