/** The texts shown before the language table has loaded. The page embeds the letters that they use. */
export const bootTexts = {
  loading: '资源加载中...',
  again: '重试',
  noCode: '游戏加载失败，请检查网络',
  noSettings: '游戏设置加载失败，请重试',
  noAssets: '资源加载失败，请检查网络',
  badData: '游戏数据有误，请重试',
};
