/** Constants of the screen system. */
export const mfConst = {
  MODULE_NEW: 1,
  MODULE_ASSET_ING: 2,
  MODULE_ASSET_OVER: 4,
  MODULE_UI_INIT: 8,
  MODULE_SHOW_ANI_OVER: 16,
  MODULE_SHOW_NOW: 32,
  MODULE_DATA_UPDATE: 64,
  /** A step of opening a screen that takes this long is logged as a warning. */
  FM_STEP_MILLI_SEC: 800,
  CUT_SCREEN: true,
  FM_SHOW_STEP: {
    NEW: 0,
    CFG_START: 1,
    CFG_END: 2,
    BUNDLE_START: 3,
    BUNDLE_END: 4,
    CREATE_UI_START: 5,
    CREATE_UI_END: 6,
    SHOW_ANI_START: 7,
    SHOW_ANI_END: 8,
  },
  FM_SHOW_STEP_DESC: [
    '新建',
    '开始加载配置',
    '加载配置结束',
    '开始加载依赖',
    '加载依赖结束',
    '开始创建UI',
    '创建UI结束',
    '开始显示动画',
    '显示动画结束',
  ],
  FM_STATE: { NEW: 1, OPENING: 2, OPENED: 3, CLOSEING: 4, CLOSED: 5, DISPOSEING: 6, DISPOSED: 7 },
  FM_STATE_DESC: { 1: '新创建', 2: '打开中', 3: '已打开', 4: '关闭中', 5: '已关闭', 7: '已销毁' } as Record<
    number,
    string
  >,
} as const;
