// The bundle "Framework" of the mini-game, on the mini-game host's own lines and keyboard.
import { errorHook } from '#src/framework/core/errorHook';
import { useMiniGameNet } from '#src/framework/network/miniGameNet';
import { interpretMessages } from '#src/framework/proto/interpretMessages';
import { UiInput } from '#src/uikit';
import { KeyboardField } from '#src/uikit/text/KeyboardField';

const { api } = globalThis.miniGameHost!;
useMiniGameNet(api);
interpretMessages();
UiInput.field = new KeyboardField(api);
errorHook.useMiniGame(api);
