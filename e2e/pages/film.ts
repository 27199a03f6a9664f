import { engine, FVideo, VideoPixelFormat } from '#src/engine';
import { mload, ModuleManager } from '#src/framework';
import { muiUtil } from '#src/game/shell/UIUtil';
import { StandInVideo } from '#test/standIns/StandInVideo';
import './game';

export interface FilmPage {
  /** 'start' and 'end', as the game is told of them. */
  told: string[];
  readonly video: FVideo | null;
  /** Plays the test film over the whole stage; `hold` pauses it on its first frame. */
  show(hold: boolean): void;
  /** From now on films come from a decoder that delivers this frame of 30 x 30 pixels. */
  decodeAs(format: keyof typeof VideoPixelFormat, bytes: number[]): void;
}

const film: FilmPage = {
  told: [],
  get video() {
    return engine.root!.child('nodeVideo')?.getComponent(FVideo) ?? null;
  },
  show(hold) {
    film.told = [];
    ModuleManager.instance.removeAllModule(); // films lie below the screens
    const onStart = () => {
      if (hold) film.video!.pause();
      film.told.push('start');
    };
    mload.getBundleElseLoad('Gallery', () =>
      muiUtil.showVideo('Gallery', 'video/colours', null, null, () => film.told.push('end'), onStart),
    );
  },
  decodeAs(format, bytes) {
    StandInVideo.use(2, {
      pixelFormat: VideoPixelFormat[format],
      width: 30,
      height: 30,
      bytes: Uint8Array.from(bytes),
    });
  },
};
Object.assign(window, { film });
