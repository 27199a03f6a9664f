import { picture } from '../GalleryEntry';

export const entries = [
  picture('MailModule'),
  picture('MailDetailModule', { steps: ['MailModule', 'MailModule.m_listItem.0'] }),
];
