// The insurer's institutions as a tree from which the user chooses one.
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import type { AgriculturalTreeRsp } from '@/model/common/agricultural_tree_rsp';
import type { Organ } from '@/model/common/organ';
import { useNotifier } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showSheet } from '@/widgets/base/dialog';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { InstitutionTree } from './institution_tree';
import { RowsInView } from './rows_in_view';
import { SheetBar } from './sheet_bar';
import css from './tree_select.module.css';

interface Options {
  /** Shown when there is no tree. */
  initialNodes?: Organ[];
  /** Whether any institution can be chosen, not only those that sell insurance. */
  anyLevel?: boolean;
}

export class TreeSelect {
  /** Calls back with a list of one institution, a blank one when none was chosen. */
  static async multy(
    callback: (chosen: Organ[]) => void,
    codes: string[],
    tree: AgriculturalTreeRsp,
    { initialNodes = [], anyLevel = false }: Options = {},
  ): Promise<void> {
    const institutions = new InstitutionTree(tree.data, initialNodes, codes);
    const chosen = await showSheet<Organ>((close) => (
      <Panel tree={institutions} anyLevel={anyLevel} close={close} />
    ));
    if (chosen) callback([chosen]);
  }
}

const sellingType = 2;

interface Props {
  tree: InstitutionTree;
  anyLevel: boolean;
  close: (chosen?: Organ) => void;
}

function Panel({ tree, anyLevel, close }: Props) {
  useNotifier(tree);
  const panel = useRef<HTMLDivElement>(null);
  const { rows, chosen, text } = tree;

  // Opens where the institution is that was chosen before.
  useLayoutEffect(() => {
    const row = panel.current!.querySelector(':checked')?.parentElement;
    const list = row?.offsetParent;
    if (row && list) list.scrollTop = row.offsetTop - (list.clientHeight - row.offsetHeight) / 2;
  }, []);

  const draw = (index: number) => {
    const { organ, depth } = rows[index];
    const name = organ.name ?? '';
    const isBranch = Boolean(organ.children?.length);
    // A tap on the name of a branch opens it, on any other name chooses it.
    const Row = isBranch ? 'div' : 'label';
    return (
      <Row className={css.row} style={{ '--depth': depth } as CSSProperties}>
        {isBranch ? (
          <button
            type="button"
            className={classNames(css.name, css.branch)}
            aria-expanded={organ.isExpanded}
            onClick={() => tree.toggle(organ)}
          >
            <span>{name}</span>
          </button>
        ) : (
          <span className={css.name}>
            <span>{name}</span>
          </span>
        )}
        {(anyLevel || organ.comType === sellingType) && (
          <input
            type="radio"
            aria-label={name}
            checked={organ === chosen}
            onChange={() => tree.choose(organ)}
          />
        )}
      </Row>
    );
  };

  return (
    <div ref={panel} className={css.panel}>
      <h2 hidden>选择机构</h2>
      <SheetBar
        onCancel={() => close()}
        onConfirm={() => close(chosen)}
        cancelStyle={WYXStyles.s14_cFF333333}
      >
        <WYXSearchBarWidget
          className={css.search}
          hintText="请输入机构名称"
          onChanged={(text) => tree.search(text)}
          // Typing has searched already.
          onSearch={() => {}}
        />
      </SheetBar>
      <RowsInView
        // Another search begins at its top.
        key={text}
        className={css.list}
        length={rows.length}
        draw={draw}
        start={rows.findIndex(({ organ }) => organ === chosen)}
      />
    </div>
  );
}
