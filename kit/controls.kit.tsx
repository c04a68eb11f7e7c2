/*
 * Gathers the smaller controls on one screen, with short sample data for each. Controls that need
 * a value to move are wrapped in little components that own their state, so a tap redraws that
 * sample and leaves its neighbours alone. The filter is the exception: its open or closed state
 * lives in a controller outside React state, shared by the search bar and the panel.
 */
import { useState } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { AvatarPic } from '@/widgets/controls/avatar_pic';
import { BottomAddDeleteWidget } from '@/widgets/controls/bottom_add_delete_widget';
import { ChoiceChip } from '@/widgets/controls/choice_chip';
import { CommonLabel } from '@/widgets/controls/common_label';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { ExpansionWidget } from '@/widgets/controls/expansion_widget';
import { FilterPanel } from '@/widgets/controls/filter_panel';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { NumberWidget } from '@/widgets/controls/number_widget';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { RoundedNetImage } from '@/widgets/controls/rounded_net_image';
import { SectionCard } from '@/widgets/controls/section_card';
import { SectionTabs } from '@/widgets/controls/section_tabs';
import { SegmentControl } from '@/widgets/controls/segment_control';
import { Stepper } from '@/widgets/controls/stepper';
import { SwipeRow } from '@/widgets/controls/swipe_row';
import { TabBar } from '@/widgets/controls/tab_bar';
import { TechActionCard } from '@/widgets/controls/tech_action_card';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { WYXStepWidget } from '@/widgets/controls/wyx_step_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './controls.kit.module.css';

export const title = '控件';

/**
 * The lists have 3, 4 and 6 entries, and `Controls` uses that length as the React key. Another
 * list of one of these lengths would clash with it, so a new one needs a different length or the
 * key has to change.
 */
const editors = [
  ['客户信息', '银行信息', '标的信息'],
  ['报案', '查勘', '支付', '报告'],
  ['人员信息', '基础信息', '主险信息', '缴费计划', '补贴信息', '特约信息'],
];

/**
 * Every rendered row keeps its own step, so tapping in one doesn't move the others.
 */
function Steps({ steps }: { steps: string[] }) {
  // Starting at 1 fits even the shortest list of three. `maxStep` stays at 2 whatever the length,
  // so the same limit is seen on three, four and six steps.
  const [step, setStep] = useState(1);
  return <WYXStepWidget steps={steps} currentStep={step} maxStep={2} onTap={setStep} />;
}

/**
 * Rendered twice, once without `pills` and once with it, to compare the two looks. Each copy has
 * its own selection.
 */
function Tabs({ pills }: { pills?: boolean }) {
  // An index into `titles`, so it has to stay between 0 and 2. Adding or removing a title shifts
  // what a given index means.
  const [tab, setTab] = useState(0);
  const titles = ['待处理', '处理中', '已处理'];
  return <TabBar titles={titles} selected={tab} onSelected={setTab} pills={pills} />;
}

/**
 * The stepper is passed into the row as its suffix, while the number is kept here. A change goes
 * from the stepper to `setDegree` and comes back as `value` on the next render.
 */
function LossDegree() {
  // Whatever the stepper reports is stored unchecked, so keeping to the maximum of 100 is left to
  // the stepper.
  const [degree, setDegree] = useState(40);
  const stepper = <Stepper label="损失程度" value={degree} max={100} onChanged={setDegree} />;
  return <CommonLabel title="损失程度(%)" suffixWidget={stepper} />;
}

/**
 * Built once when the module loads, with each name used as object key, React key and content. Keys
 * that aren't whole numbers keep their insertion order, so the array decides the order in which
 * the sections are listed.
 */
const sections = Object.fromEntries(
  ['保单信息', '出险信息', '估损信息'].map((name) => [name, <p key={name}>{name}</p>]),
);

function Choices() {
  // Holds the text of the chosen chip rather than an index, so reordering the chips keeps the
  // choice. Choosing 种植险 makes that comparison true and the one for 全部 false.
  const [chosen, setChosen] = useState('全部');
  return (
    <>
      <SegmentControl titles={['微信/支付宝支付', '数字人民币支付']} onChanged={() => {}} />
      <div className={css.choices}>
        {['全部', '种植险', '养殖险', '森林险'].map((text) => (
          <ChoiceChip
            key={text}
            text={text}
            isChosen={text === chosen}
            onTap={() => setChosen(text)}
          />
        ))}
      </div>
    </>
  );
}

/**
 * Created outside the component so that redraws keep the same controller, and the search bar and
 * the panel must be given this very object to act together. Rendering `FilteredList` twice would
 * make both copies share it.
 */
const filter = new DropdownMenuController();

/**
 * The search bar's filter button toggles the panel, and confirming hides it, while resetting
 * leaves the controller untouched. `filter.toggle` is handed over without its object, so it has to
 * work when called detached; `hide` is called on `filter` itself.
 */
function FilteredList() {
  return (
    <section className={css.list}>
      <WYXSearchBarWidget onSearch={() => {}} onFilter={filter.toggle} />
      <FilterPanel
        controller={filter}
        filters={
          <>
            <CommonLabel title="投保人名称" labelType="input" />
            <CommonLabel title="归属机构" labelType="select" selectCallback={() => {}} />
          </>
        }
        onReset={() => {}}
        onConfirm={() => filter.hide()}
      >
        <WYXTextButton text="列表" onPressed={() => Alert('列表')} />
      </FilterPanel>
    </section>
  );
}

/**
 * Four different kinds of address: a path on the same site, one on a local port, one ending in a
 * spreadsheet extension and one with no extension. They double as React keys, so they must stay
 * distinct.
 */
const pictures = [
  '/images/home/bannerBack.svg',
  'https://localhost:1/picture/1',
  'https://example.com/清单.xlsx',
  'https://example.com/file/view/12',
];

/**
 * Deleting a swiped row just alerts, so both rows remain and the gesture can be repeated. For the
 * action cards, `as const` keeps the three names as literal types; without it `animType` would be
 * a plain `string`.
 */
export default function Controls() {
  return (
    <div className={css.controls}>
      {editors.map((steps) => (
        <Steps key={steps.length} steps={steps} />
      ))}
      <Tabs />
      <Tabs pills />
      <div className={css.form}>
        <SectionTabs sections={sections} />
      </div>
      <Choices />
      <FilteredList />

      <ImageTitleWidget
        icon="/images/workbench/image_data_icon.svg"
        title="查勘影像"
        isGradient
        rightWidget={<span className={WYXStyles.s12_cFF999999}>3张</span>}
      />
      <ExpansionWidget title="赔款汇总" icon="/images/workbench/summary.svg" isOpen={false}>
        <CommonLabel title="赔款金额" value="1234.56元" />
      </ExpansionWidget>
      <section className={css.card}>
        <ImageTextTitle title="出险分户信息" icon="icon_manager" trailing="共2户" />
        <NumberWidget number={1}>
          <CommonLabel title="被保人" value="张丰收-水稻" required labelType="select" />
          <CommonLabel title="险别" value="水稻种植险" />
        </NumberWidget>
        <NumberWidget number={12}>
          <CommonLabel title="被保人" value="王有余-水稻" required labelType="select" />
        </NumberWidget>
        <LossDegree />
        <BottomAddDeleteWidget onAdd={() => {}} onDelete={() => {}} />
      </section>
      <SectionCard title="基本信息" icon="icon_basic">
        <CommonLabel title="险种" value="水稻种植险" />
      </SectionCard>

      <section>
        {['张丰收', '王有余'].map((name) => (
          <SwipeRow key={name} onDelete={() => Alert(`删除${name}`)}>
            <CommonLabel title="被保人" value={name} />
          </SwipeRow>
        ))}
      </section>

      <div className={css.cards}>
        {(['scale', 'lift', 'ripple'] as const).map((animType) => (
          <TechActionCard key={animType} animType={animType}>
            <WYXTextButton text={animType} className={css.button} />
          </TechActionCard>
        ))}
      </div>

      <div className={css.pictures}>
        {pictures.map((url) => (
          <RoundedNetImage key={url} url={url} className={css.picture} />
        ))}
        <AvatarPic />
      </div>
      <ProductSearchNoContentPage message="暂无数据" />
    </div>
  );
}
