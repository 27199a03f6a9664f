import { expect, test } from 'vitest';
import { HtmlTextParser } from '#src/engine';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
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

  useTables({ system_message: [{ MessageID: 1, MessageCon: '{0}连胜{1}场。', HyperlinkCon: '', FunctionID: 0 }] });
  expect(read({ type: 2, channelId: ChatChannel.System, systemInfo: { messageId: 1, msgParams: [sly, '3'] } })).toBe(
    `【系统】 ${sly}连胜3场。`,
  );
});
