// The bundle "Framework" of the mini-game, on the messenger's own lines and keyboard.
import { mfGlobal } from '../../framework';
import { useMessengerNet } from '../../framework/network/messengerNet';
import { interpretMessages } from '../../framework/proto/interpretMessages';
import { UiInput } from '../../uikit';
import { KeyboardField } from '../../uikit/KeyboardField';

const { api } = globalThis.miniGameHost!;
useMessengerNet(api);
interpretMessages();
UiInput.field = new KeyboardField(api);
api.onError(error => mfGlobal.tellError(JSON.stringify(error)));
