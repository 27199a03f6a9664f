import { type Bundle, engine, type FontAsset, JsonAsset, registerComponent, SDFLabel, type Skeleton, TextAsset, type TextureAsset } from '../../engine';
import {
  Application,
  type BundleLoadEntry,
  fClass,
  FContext,
  FScene,
  mapp,
  mbasis,
  mclass,
  mfGlobal,
  mfpkg,
  mfunc,
  mlang,
  mload,
  mmodule,
  mmultex,
  mparser,
  mstorage,
  mtrace,
  mview,
} from '../../framework';
import { Http, type HttpFault, type HttpReply } from '../../framework/network/Http';
import { ProtoManager } from '../../framework/proto/ProtoManager';
import { UI_EVENT, type UiEvent, UiSkeleton } from '../../uikit';
import { BundleName } from '../config/BundleName';
import { ModuleName } from '../config/ModuleName';
import { PkgBundleName } from '../config/PkgBundleName';
import { LogLogic } from '../guide/LogLogic';
import { Platform, setPlatform } from '../platform/Platform';
import { FuncIsOpenConst, ReportType } from '../platform/PlatformConst';
import { PlatformSdk } from '../platform/PlatformSdk';
import { muser } from '../player/UserData';
import { LoginLogic } from '../session/LoginLogic';
import { MainLogic } from '../session/MainLogic';
import { PACKET_PACKAGE, PACKETID_2_PROTO } from '../session/PacketID';
import { mpopupUtil } from '../shell/PopupUtil';
import { mthinkUtil } from '../shell/ThinkUtil';
import { mspineUtil } from '../widgets/SpineUtil';
import { bootTexts } from './bootTexts';
import { fontPages } from './fontPages';
import { type GlobalSettings, mglobal } from './GlobalData';
import { MainSceneLoad } from './MainSceneLoad';
import { MainSceneMediator } from './MainSceneMediator';
