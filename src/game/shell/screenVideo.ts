/*
 * Plays one film in a named node at the bottom of the root, and silences the music meanwhile. The
 * clip is loaded first, then takes the place of a film already there, and starts when its node is
 * ready. Completion, an error and a failed load all end in the same function, which removes the
 * film before it calls onEnd.
 */
import { engine, FVideo, SceneNode, VideoClip } from '#src/engine';
import { Application, AudioManager, mload } from '#src/framework';
import { AudioLogic } from './AudioLogic';

const NAME = 'nodeVideo';

const player = (): FVideo | null => engine.root?.child(NAME)?.getComponent(FVideo) ?? null;

/** Behind the screens, and as large as the stage. */
function stage(): SceneNode {
  const { width, height } = engine.screen.size;
  const node = engine.root!.child(NAME) ?? new SceneNode(NAME);
  node.setAnchor(0, 0);
  node.setSize(width, height);
  engine.root!.insertChild(node, 0);
  return node;
}

/** One film over the whole stage, below the screens, in place of the music. */
export const screenVideo = {
  isPlaying: (): boolean => player()?.isPlaying() ?? false,

  show(bundle: string, path: string, onEnd?: () => void, onStart?: () => void): void {
    const end = () => {
      this.remove();
      onEnd?.();
    };
    const play = (clip: VideoClip) => {
      this.remove();
      const node = stage();
      const video = node.addComponent(FVideo);
      const { musicSwitch, musicVolume } = AudioManager.instance;
      // Music and background stay until the film can really start, so a slow clip leaves no
      // silent, empty stage.
      node.on('ready', () => {
        AudioLogic.instance.stopBMusicAnim(() => AudioManager.instance.pauseMusic());
        Application.scene?.showBgSp(false);
        video.play();
        onStart?.();
      });
      node.on('completed', end);
      node.on('error', end); // callers waiting for the end are still notified
      video.clip = clip;
      video.volume = musicSwitch ? musicVolume : 0;
    };
    mload.loadFromBundle(bundle, path, VideoClip, play, end);
  },

  remove(): void {
    // Without a film the music and the background are left as they are.
    if (!player()) return;
    engine.root!.child(NAME)!.destroy();
    Application.scene?.showBgSp(true);
    AudioManager.instance.resumeMusic();
  },
};
