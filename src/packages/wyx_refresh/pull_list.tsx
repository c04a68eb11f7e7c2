import { BriskRefresh, type RefreshProps } from './brisk_refresh';
import type { LoadIndicator, RefreshIndicator } from './indicators';

const classicHeader: RefreshIndicator = {
  trigger: 60,
  resultTime: 1000,
  texts: {
    idle: '下拉刷新',
    canRefresh: '松开开始刷新数据',
    refreshing: '加载中…',
    completed: '刷新成功',
    failed: '刷新失败',
  },
};

const classicFooter: LoadIndicator = {
  trigger: 60,
  // The last row comes within 70 of the visible area; the footer follows it.
  reach: 130,
  isEager: true,
  texts: {
    idle: '上拉加载',
    canLoading: '松开开始加载更多数据',
    loading: '加载中…',
    noMore: '没有更多数据了',
    failed: '加载失败',
  },
};

/** The list of the work lists: the same as `WYXRefresh` with other texts and timings. */
export function PullList(props: RefreshProps) {
  return <BriskRefresh {...props} header={classicHeader} footer={classicFooter} />;
}
