import { fClass, FContext } from '#src/framework';

/** The game's context, made anew at every start of the application. */
@fClass('ApplicationContext')
export class ApplicationContext extends FContext {}
