// The colours and text styles that screens share; the colours are those of the application's theme.
import { WYXStyles } from './wyx_styles';

export const backBlue = 'var(--primary)';
export const appBarColor = 'var(--primary)';
export const backColorC = 'var(--divider)';

export const textStyleBlack16 = WYXStyles.s16_cFF333333;
export const textStyleGrey16 = WYXStyles.s16_cFF666666;
export const textStyleBlack14 = WYXStyles.s14_cFF333333;
export const textStyleGrey14 = WYXStyles.s14_cFF666666;

export const WYXColors = { StripeColor: 'var(--stripe)' };
