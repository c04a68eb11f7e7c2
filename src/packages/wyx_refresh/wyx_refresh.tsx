import { BriskRefresh, type RefreshProps } from './brisk_refresh';
import type { LoadIndicator, RefreshIndicator } from './indicators';

const header: RefreshIndicator = {
  trigger: 80,
  resultTime: 600,
  texts: {
    idle: '下拉刷新',
    canRefresh: '松开开始刷新数据',
    refreshing: '刷新中…',
    completed: '刷新成功',
    failed: '刷新失败',
  },
};

const footer: LoadIndicator = {
  trigger: 3,
  reach: 15,
  isEager: false,
  texts: {
    idle: '上拉加载',
    canLoading: '松手开始加载数据',
    loading: '加载中…',
    noMore: '没有更多数据了',
    failed: '加载失败',
  },
};

/** The list of the news and of the farmers. */
export function WYXRefresh(props: RefreshProps) {
  return <BriskRefresh {...props} header={header} footer={footer} />;
}
