// Asks for the consent without which the application does nothing.
import { RouterUtil } from '@/controller/router/router_util';
import { Api } from '@/services/api/api';
import { privacyPolicy } from '@/services/api/documents';
import { classNames } from '@/theme/class_names';
import { showDialog } from '@/widgets/base/dialog';
import css from './policy_dialogs.module.css';

/** Only an answer closes these dialogs. */
const onBack = () => {};

/** Shows the terms until the user agrees, or leaves for good. */
export async function askForConsent(): Promise<boolean> {
  while (!(await showPolicy())) {
    if (!(await showPolicyAgain())) return false;
  }
  return true;
}

const showPolicy = () =>
  showDialog<boolean>(
    (close) => (
      <>
        <h2 className={css.title}>禾穗通隐私政策及服务协议</h2>
        <p className={css.terms}>
          亲爱的用户，感谢您信任并使用禾穗通！
          <br />
          我们依据最新法律要求，更新了隐私政策及服务协议，特地向您推送本提示。我们会根据您使用具体功能的需要收集使用信息（可能涉及：设备、账户、交易等相关信息）。为保障您的权益，请您务必仔细阅读并充分理解
          <Link text="《隐私政策》" url={privacyPolicy()} />和
          <Link text="《服务协议》" url={Api.CLAUSE_URL} />
          <br />
          如您同意，请点击“同意”并开始使用我们的产品和服务，我们将尽全力保护您的个人信息安全。
        </p>
        <Buttons yes="同意" no="不同意" onAnswer={close} />
      </>
    ),
    { className: classNames(css.dialog, css.tall), onBack },
  );

const showPolicyAgain = () =>
  showDialog<boolean>(
    (close) => (
      <>
        <p className={classNames(css.terms, css.regret)}>
          我们深知个人信息对您的重要性，我们将按法律法规要求采取安全保护措施，尽力保护您的个人信息安全可控。
          <br />
          <br />
          若您不同意
          <Link text="《用户协议》" url={Api.CLAUSE_URL} />和
          <Link text="《隐私政策》" url={privacyPolicy()} />
          ，很遗憾我们将无法为您提供服务。
        </p>
        <Buttons yes="再次查看" no="狠心离去" onAnswer={close} />
      </>
    ),
    { className: css.dialog, onBack },
  );

function Link({ text, url }: { text: string; url: string }) {
  return (
    <button
      type="button"
      className={css.link}
      onClick={() => RouterUtil.navigateToURL(url, { needToken: false })}
    >
      {text}
    </button>
  );
}

interface ButtonsProps {
  yes: string;
  no: string;
  onAnswer: (yes: boolean) => void;
}

function Buttons({ yes, no, onAnswer }: ButtonsProps) {
  return (
    <div className={css.buttons}>
      <button type="button" className={css.yes} onClick={() => onAnswer(true)}>
        {yes}
      </button>
      <button type="button" onClick={() => onAnswer(false)}>
        {no}
      </button>
    </div>
  );
}
