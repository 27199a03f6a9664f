/** What is said before any language table is there. The page brings the letters of these texts with it. */
export const bootTexts = {
  loading: '资源加载中...',
  again: '重试',
  noCode: '游戏加载失败，请检查网络',
  noSettings: '游戏设置加载失败，请重试',
  noAssets: '资源加载失败，请检查网络',
  badData: '游戏数据有误，请重试',
};
