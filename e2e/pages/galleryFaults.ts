/*
 * Offers a set of entries that go wrong in known ways, such as logged errors, absent assets,
 * broken texts and pictures that change or vanish, to show whether the gallery notices. Most are
 * boards that call the game directly; the others take pictures of real modules.
 */
import { mmodule, mtrace } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { UiLoader, UiRoot, UiSkeleton, UiText } from '#src/uikit';
import { board, picture } from '../gallery/GalleryEntry';
import { offerEntries } from '../gallery/offerEntries';

// Entries that are wrong on purpose, for the journey that tries the gallery itself.
const broken = (name: string, play: () => unknown) => board(name, play, { as: 'visitor' });
/**
 * Puts a text straight on the root, outside any screen. The 'edge' entry passes 720 for x to push
 * its text outwards.
 */
const write = (text: string, x = 100) => Object.assign(UiRoot.inst.addChild(new UiText()), { text, x, y: 100 });

// The alert's message holds a random number and the present time, so it reads differently each
// time its data is made.
offerEntries({
  faults: [
    picture('AlertModule', { data: () => ({ msg: `${Math.random()} ${new Date().toISOString()}` }) }),
    broken('log', () => mtrace.error('on purpose')),
    broken('picture', () => (UiRoot.inst.addChild(new UiLoader()).icon = 'ui://Common/nothing')),
    broken('figure', () => mspineUtil.setSpine('Common', 'Ani/nothing', UiRoot.inst.addChild(new UiSkeleton()))),
    broken('sound', () => AudioLogic.instance.playByFile('nothing')),
    board('sound id', () => AudioLogic.instance.playById(987654)),
    broken('animation', () =>
      mspineUtil.updateSpine(
        'Common',
        'Ani/Transeffects/transeffects',
        UiRoot.inst.addChild(new UiSkeleton()),
        'nothing',
      ),
    ),
    broken('texts', () => ['共undefined个', 'NaN%', '名号：null', '还差{0}级'].map(text => write(text))),
    broken('edge', () => write('出了边界', 720)),
    broken('small', () => write('看不清').setScale(0.7)),
    board('request', ({ server }) => {
      // Takes the answer out of the server's private table first, so the request sent next finds
      // none prepared.
      (server as unknown as { answers: Map<number, unknown> }).answers.delete(PacketID.WS_MSG_WORLD_INFO);
      GameProxy.sendMessage(PacketID.WS_MSG_WORLD_INFO);
    }),
    picture('ToastModule gone', { as: 'visitor', play: () => mpopupUtil.toast('转眼即逝'), wait: 10 }),
    picture('MainSceneModule covered', { play: () => mmodule.showGuiModule('LoginMainModule') }),
  ],
});
