/*
 * Runs a video clip on the component's node and calls back when it is over. The screens are hidden
 * when the player reports ready, not when play is requested, and completion, an error and the skip
 * button all end in the same method, which undoes the changes.
 */
import { Component, FVideo, type VideoClip } from '#src/engine';
import { AudioManager, mtrace } from '#src/framework';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { UiRoot } from '#src/uikit';

/** Plays a film on its node, with all screens hidden meanwhile. The node has an `FVideo` and a child "btnSkip". */
export class CompVideo extends Component {
  private isWired = false;
  private isPlaying = false;
  private resumesMusic = true;
  private onComplete: (() => void) | undefined;

  playVideo(clip: VideoClip | null, showSkip: boolean, resumeMusic = true, onComplete?: () => void): void {
    const video = this.node.getComponent(FVideo);
    if (!clip || !video) return mtrace.error('only video clips are supported!!!');
    const skip = this.node.child('btnSkip');
    // Listeners are added on the first play alone; adding them at each play could run the handlers
    // repeatedly.
    if (!this.isWired) {
      this.isWired = true;
      skip?.on('touchend', this.finish, this);
      this.node.on('ready', this.onReady, this);
      this.node.on('completed', this.finish, this);
      this.node.on('error', this.finish, this);
    }
    this.resumesMusic = resumeMusic;
    this.onComplete = onComplete;
    this.isPlaying = this.node.active = true;
    if (skip) skip.active = showSkip;
    video.clip = clip;
    video.play();
  }

  private onReady(): void {
    UiRoot.inst.drawn = false;
    // The film may end before this callback runs, and pausing then would silence the music just
    // resumed.
    AudioLogic.instance.stopBMusicAnim(() => this.isPlaying && AudioManager.instance.pauseMusic());
  }

  private finish(): void {
    // Makes a second ending harmless, such as a skip followed by completion.
    if (!this.isPlaying) return;
    this.isPlaying = this.node.active = false;
    UiRoot.inst.drawn = true;
    if (this.resumesMusic) AudioManager.instance.resumeMusic();
    this.onComplete?.();
  }
}
