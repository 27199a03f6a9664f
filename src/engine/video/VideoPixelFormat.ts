/** The decoder's numbers for how a frame's pixels are laid out. */
export const VideoPixelFormat = { NONE: -1, I420: 0, RGB: 2, NV12: 23, NV21: 24, RGBA: 26 } as const;
export type VideoPixelFormat = (typeof VideoPixelFormat)[keyof typeof VideoPixelFormat];
