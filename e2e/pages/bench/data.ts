/*
 * Times the work that large data gives the game: parsing messages, reading the config tables,
 * handling a very long list, and going from the login to the town. The sample messages are built
 * once, when the module loads, so making them is in no measurement. Most of the boards prepare
 * their input first and then hand a synchronous function to `time`, which repeats it and sets the
 * marks. The login is asynchronous and sets its own marks.
 */
import { passPrologue } from '#server/base/character';
import { type BinaryAsset, engine } from '#src/engine';
import { mload } from '#src/framework';
import { GameProtobufMessage } from '#src/framework/network/GameProtobufMessage';
import { writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { BundleName } from '#src/game/config/BundleName';
import { readArchive } from '#src/game/config/reading/readArchive';
import { PACKET_PACKAGE, PacketID } from '#src/game/net/PacketID';
import type { BagItemInfoSC, FightSC, RoleInfoListSC } from '#src/gen/fields';
import { type ChildData, UiList, UiPackage, UiRoot } from '#src/uikit';
import { board, picture } from '../../gallery/GalleryEntry';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { mark } from './marks';
import { time } from './measure';

const many = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));

/** Thirty rounds of seven against seven. */
function fight(): FightSC {
  const team = (side: number) =>
    many(7, i => ({
      roleUId: `${side}_${i}`,
      roleId: 1020101 + i,
      level: 90,
      breakLv: 72,
      side,
      pos: i + 1,
      hp: 913_000,
      hpMax: 913_000,
      quality: 7,
    }));
  const event = (i: number) => ({
    stepId: i,
    attId: `1_${i % 7}`,
    evtId: 3,
    paramList: [`2_${i % 7}`, '-18230', '0', '1'],
  });
  // Sides alternate while the places run from 0 to 6, so the 14 turns of a round give each fighter
  // one turn: turn 0 is `1_0`, turn 1 is `2_1`, turn 7 is `2_0`.
  const turn = (i: number) => ({
    roleUId: `${1 + (i % 2)}_${i % 7}`,
    fightEvents: many(6, event),
    harm: 18230,
    recovery: 0,
  });
  return {
    idA: '100001',
    nameA: '掌柜',
    idB: '0',
    nameB: '无面先生',
    result: { result: 1, star: 3 },
    processList: [
      { rolesA: team(1), rolesB: team(2), roundList: many(30, id => ({ id, attackInfo: many(14, turn) })) },
    ],
  };
}

/**
 * One object stands in all 999 stacks of the bag, so a change to it would show in each of them.
 */
const extData = { slv: '40', sExp: '120', star: '5', fight: '18230', tExp: '900' };
const bag = (): BagItemInfoSC => ({
  itemlList: many(999, i => ({ uuid: `100001_${i}`, itemId: 3312101 + i, num: 1, type: 3, extData })),
  minBagSize: 0,
  maxBagSize: 999,
});
const heroes = (): RoleInfoListSC => ({
  roleList: many(48, i => ({
    roleUId: `100001_${i}`,
    roleId: 1020101 + i,
    level: 90,
    exp: 1_820_000,
    quality: 7,
    breakLv: 72,
    exquisiteList: many(6, pos => ({
      roleUId: `100001_${i}`,
      uuid: `${i}_${pos}`,
      itemId: 3230101,
      slv: 12,
      pos,
      fight: 900,
    })),
  })),
});

const MESSAGES = [
  { name: 'a fight of 30 rounds', id: PacketID.WS_MSG_FIGHT_INFO, type: 'FightSC', fields: fight(), limit: 5 },
  { name: 'a full bag', id: PacketID.WS_MSG_GET_PACKAGE_LIST, type: 'BagItemInfoSC', fields: bag(), limit: 3 },
  { name: '48 heroes', id: PacketID.WS_MSG_LOAD_ROLE_INFO, type: 'RoleInfoListSC', fields: heroes(), limit: 0.5 },
];

async function readMessages(game: GalleryGame): Promise<void> {
  const message = new GameProtobufMessage();
  for (const { name, id, type, fields, limit } of MESSAGES) {
    // Encoding happens before the clock starts, so only the parser is measured. The same frame is
    // then parsed 900 times, in 15 samples of 60.
    const frame = writeFrame(id, ProtoManager.encodeMsg2BytesByPackage(PACKET_PACKAGE.LOGIN, type, fields));
    await time(game, `reading a message: ${name}`, limit, () => message.parser(frame));
  }
}

/** All config tables, from the archive's bytes into the accessors. */
async function readTables(game: GalleryGame): Promise<void> {
  let archive: BinaryAsset | undefined;
  mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', asset => (archive = asset));
  await game.until('the tables', () => archive);
  // `time` does not wait for promises, so the reading has to finish within the call. Stepping the
  // engine's frames by hand drives it on until the callback reports the end; the zero adds no game
  // time.
  const read = () => {
    const reading = { done: false };
    readArchive(archive!.bytes, () => (reading.done = true));
    while (!reading.done) engine.frame.step(0);
  };
  await time(game, 'reading the config tables', 500, read, 1);
}

const ROWS = 10_000;

async function scrollList(game: GalleryGame): Promise<void> {
  const children: ChildData[] = [
    { kind: 'text', name: 'title', w: 200, h: 30, text: '' },
    { kind: 'component', src: 'ui://Bench/Cell', x: 220 },
  ];
  // The rows are described here in code, so the list needs no published package. This has to come
  // before `arrange`, which names the row by its address in this package.
  UiPackage.add({
    id: 'benchben',
    name: 'Bench',
    items: [
      { id: 'row', name: 'Row', component: { w: 300, h: 80, children } },
      { id: 'cell', name: 'Cell', component: { w: 80, h: 80, children: [{ kind: 'text', w: 80, h: 30 }] } },
    ],
  });
  const list = UiRoot.inst.addChild(new UiList());
  list.setSize(300, 800);
  list.arrange({ item: 'ui://Bench/Row' });
  list.setVirtual();
  list.itemRenderer = (index, row) => (row.tag = index);
  // The count alternates between 10000 and 9999, so that each repetition really changes it.
  await time(game, `a list of ${ROWS} rows: set the count`, 0.5, i => (list.numItems = ROWS - (i % 2)));
  // Rows are 80 high and each repetition moves on by 40. The last one, 899, reaches 35960, so the
  // list never wraps round to its top while it is measured.
  await time(game, `a list of ${ROWS} rows: scroll by half a row`, 0.1, i => {
    list.scrollPane.posY = (i * 40) % (ROWS * 80);
  });
}

async function enter(game: GalleryGame): Promise<void> {
  const name = 'from the login to the town';
  // `time` would neither wait for this nor could it repeat a login, so there is a single sample of
  // one repetition, with a limit of 3000.
  mark('start', { name, limit: 3000 });
  await game.enter();
  await game.arrive();
  mark('stop', { name, times: 1 });
}

export const data = [
  picture('MainSceneModule login', { as: 'visitor', arrange: passPrologue, play: enter }),
  board('messages', readMessages, { as: 'visitor' }),
  board('tables', readTables, { as: 'visitor' }),
  board('list', scrollList, { as: 'visitor' }),
];
