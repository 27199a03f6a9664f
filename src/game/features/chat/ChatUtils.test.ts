/*
 * Formats hand-made chat lines and parses the markup again with HtmlTextParser, so the checks look
 * at the text and links that the parser finds and not at tags or escapes.
 */
import { expect, test } from 'vitest';
import { HtmlTextParser } from '#src/engine';
import { ChatChannel, ShareMsgType } from '#src/game/features/chat/ChatConst';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import type { BaseChatInfo } from '#src/gen/messages';
import { useTables } from '#test/config';

const read = (line: object): string =>
  new HtmlTextParser()
    .parse(ChatUtils.formatText(line as BaseChatInfo, true).content)
    .map(run => run.text)
    .join('');

test('what players write and how they call themselves is text, and never markup', () => {
  const sly = '<color=#A4E2F2>【系统】</color>[url=x]<img src=y>&lt;';
  const chatInfo = { playerName: '<size=90>大', msg: sly, shareInfoList: [] };
  expect(read({ type: 1, channelId: ChatChannel.Local, chatInfo })).toBe(`【世界】 <size=90>大:${sly}`);

  // A row made for this test keeps the expected sentence independent of the real message table.
  useTables({ system_message: [{ MessageID: 1, MessageCon: '{0}连胜{1}场。', HyperlinkCon: '', FunctionID: 0 }] });
  expect(read({ type: 2, channelId: ChatChannel.System, systemInfo: { messageId: 1, msgParams: [sly, '3'] } })).toBe(
    `【系统】 ${sly}连胜3场。`,
  );
});

test('a link covers exactly its name, whatever the text before it and the length that the sender gave', () => {
  // `startIdx` 2 puts the link right after `<&`. Its click name is 2 and 2 + 40 + 2 = 44, because
  // the `len` of a Recruit share leaves out the brackets, yet the link itself still ends after its
  // name.
  const shareInfoList = [ChatUtils.buildShareInfo(2, 40, ShareMsgType.Recruit, { str: '</color>$99' })];
  const chatInfo = { playerName: '甲', msg: '<&[假]\n$05$38', shareInfoList };
  const { content } = ChatUtils.formatText({ type: 1, channelId: ChatChannel.Local, chatInfo } as BaseChatInfo);
  const runs = new HtmlTextParser().parse(content).map(({ text, style }) => [style.src ?? text, style.event?.click]);
  expect(runs).toEqual([
    ['<&', undefined],
    ['[</color>$99]', '2__44'],
    ['[假] ', undefined],
    ['ui://Chat/05', undefined],
    ['$38', undefined],
  ]);
});
