// The colours and text styles that screens share; the colours are those of the application's theme.
import { WYXStyles } from './wyx_styles';

export const appBarColor = 'var(--primary)';

export const textStyleBlack16 = WYXStyles.s16_cFF333333;
export const textStyleGrey16 = WYXStyles.s16_cFF666666;

export const WYXColors = { StripeColor: 'var(--stripe)' };
