import { UpgradeVersion5158_1561534749041 } from '@/assets/migration/1561534749041-UpgradeVersion5_15_8_';
import { UpgradeVersion51510_1565609998375 } from '@/assets/migration/1565609998375-UpgradeVersion5_15_10_';
import { UpgradeVersion51511KLV11447_1567765622687 } from '@/assets/migration/1567765622687-UpgradeVersion5_15_11_KLV11447_';
import { UpgradeVersion51511KLV11175_1568025446826 } from '@/assets/migration/1568025446826-UpgradeVersion5_15_11_KLV11175_';
import { UpgradeVersion51511KLV11738_1568276655129 } from '@/assets/migration/1568276655129-UpgradeVersion5_15_11_KLV11738_';
import { UpgradeVersion51512KLV11861_1570447602967 } from '@/assets/migration/1570447602967-UpgradeVersion5_15_12_KLV11861_';
import { UpgradeVersion51514_1575454505983 } from '@/assets/migration/1575454505983-UpgradeVersion5_15_14_';
import { UpgradeVersion51516KLV12572_1578054531905 } from '@/assets/migration/1578054531905-UpgradeVersion5_15_16_KLV12572_';
import { UpgradeVersion51517KLV12529_1578657066540 } from '@/assets/migration/1578657066540-UpgradeVersion5_15_17_KLV12529_';
import { UpgradeVersion51517KLV103341580895545874 } from '@/assets/migration/1580895545874-UpgradeVersion5_15_17_KLV10334';
import { UpgradeVersion51517KLV124361580975236862 } from '@/assets/migration/1580975236862-UpgradeVersion5_15_17_KLV12436';
import { UpgradeVersion51517KLV126001581501476229 } from '@/assets/migration/1581501476229-UpgradeVersion5_15_17_KLV12600';
import { UpgradeVersion51519KLV126821584698059992 } from '@/assets/migration/1584698059992-UpgradeVersion5_15_19_KLV12682';
import { UpgradeVersion51519KLV130851586849652276 } from '@/assets/migration/1586849652276-UpgradeVersion5_15_19_KLV13085';
import { UpgradeVersion51519KLV130761586946408219 } from '@/assets/migration/1586946408219-UpgradeVersion5_15_19_KLV13076';
import { UpgradeVersion51520KLV136531588765579411 } from '@/assets/migration/1588765579411-UpgradeVersion5_15_20_KLV13653';
import { UpgradeVersion51521KLV137091589370957668 } from '@/assets/migration/1589370957668-UpgradeVersion5_15_21_KLV13709';
import { UpgradeVersion51520KLV133411589450472890 } from '@/assets/migration/1589450472890-UpgradeVersion5_15_20_KLV13341';
import { UpgradeVersion51521KLV12434_1590747050086 } from '@/assets/migration/1590747050086-UpgradeVersion5_15_21_KLV12434_';
import { UpgradeVersion51521KLV13898_1591104476373 } from '@/assets/migration/1591104476373-UpgradeVersion5_15_21_KLV13898_';
import { UpgradeVersion51521KLV138941591166553573 } from '@/assets/migration/1591166553573-UpgradeVersion5_15_24_KLV13894';
import { UpgradeVersion51521KLV13895_1591262170319 } from '@/assets/migration/1591262170319-UpgradeVersion5_15_24_KLV13895_';
import { UpgradeVersion51522KLV141431595333613134 } from '@/assets/migration/1595333613134-UpgradeVersion5_15_24_KLV14143';
import { UpgradeVersion51522KLV141541596106174583 } from '@/assets/migration/1596106174583-UpgradeVersion5_15_24_KLV14154';
import { UpgradeVersion51522KLV141461596711567958 } from '@/assets/migration/1596711567958-UpgradeVersion5_15_24_KLV14146';
import { UpgradeVersion51521KLV142171597049144919 } from '@/assets/migration/1597049144919-UpgradeVersion5_15_24_KLV14217';
import { UpgradeVersion51524KLV146461599637163323 } from '@/assets/migration/1599637163323-UpgradeVersion5_15_24_KLV14646';
import { UpgradeVersion51524KLV144521600080442226 } from '@/assets/migration/1600080442226-UpgradeVersion5_15_24_KLV14452';
import { UpgradeVersion51526KLV150761604409817794 } from '@/assets/migration/1604409817794-UpgradeVersion5_15_26_KLV15076';
import { UpgradeVersion51527KLV153841607434200548 } from '@/assets/migration/1607434200548-UpgradeVersion5_15_27_KLV15384';
import { UpgradeVersion51528KLV145971610446802887 } from '@/assets/migration/1610446802887-UpgradeVersion5_15_28_KLV14597';
import { UpgradeVersion51527KLV153861610461214572 } from '@/assets/migration/1610461214572-UpgradeVersion5_15_27_KLV15386';
import { UpgradeVersion51528KLV155451611045781051 } from '@/assets/migration/1611045781051-UpgradeVersion5_15_28_KLV15545';
import { UpgradeVersion51529KLV15621_1612936023909 } from '@/assets/migration/1612936023909-UpgradeVersion5_15_29_KLV15621';
import { UpgradeVersion51531KLV160921617007203056 } from '@/assets/migration/1617007203056-UpgradeVersion5_15_31_KLV16092';
import { UpgradeVersion51532KLV158941618315887602 } from '@/assets/migration/1618315887602-UpgradeVersion5_15_32_KLV15894';
import { UpgradeVersion51531KLV16092_1619589044322 } from '@/assets/migration/1619589044322-UpgradeVersion5_15_31_KLV16092_';
import { UpgradeVersion51534KLV155351626263782507 } from '@/assets/migration/1626263782507-UpgradeVersion5_15_34_KLV15535';
import { UpgradeVersion51538KLV170501631535152830 } from '@/assets/migration/1631535152830-UpgradeVersion5_15_38_KLV17050';
import { ExpectedFaultsOfEachJob1767225600000 } from '@/assets/migration/1767225600000-ExpectedFaultsOfEachJob';
import { ReasonOfRefusal1767312000000 } from '@/assets/migration/1767312000000-ReasonOfRefusal';
import { FormsInDoubt1767398400000 } from '@/assets/migration/1767398400000-FormsInDoubt';
import { ChangesThatWaitOn1767484800000 } from '@/assets/migration/1767484800000-ChangesThatWaitOn';
import { JobsOfOneRegistration1767571200000 } from '@/assets/migration/1767571200000-JobsOfOneRegistration';
import { SupplierItemNumbersAsTexts1767657600000 } from '@/assets/migration/1767657600000-SupplierItemNumbersAsTexts';

/** A migration added later takes a larger timestamp: the runner orders them by it. */
export const migrationObjects = [
  UpgradeVersion5158_1561534749041,
  UpgradeVersion51510_1565609998375,
  UpgradeVersion51511KLV11447_1567765622687,
  UpgradeVersion51511KLV11175_1568025446826,
  UpgradeVersion51511KLV11738_1568276655129,
  UpgradeVersion51512KLV11861_1570447602967,
  UpgradeVersion51514_1575454505983,
  UpgradeVersion51516KLV12572_1578054531905,
  UpgradeVersion51517KLV12529_1578657066540,
  UpgradeVersion51517KLV103341580895545874,
  UpgradeVersion51517KLV124361580975236862,
  UpgradeVersion51517KLV126001581501476229,
  UpgradeVersion51519KLV126821584698059992,
  UpgradeVersion51519KLV130851586849652276,
  UpgradeVersion51519KLV130761586946408219,
  UpgradeVersion51520KLV136531588765579411,
  UpgradeVersion51521KLV137091589370957668,
  UpgradeVersion51520KLV133411589450472890,
  UpgradeVersion51521KLV12434_1590747050086,
  UpgradeVersion51521KLV13898_1591104476373,
  UpgradeVersion51521KLV138941591166553573,
  UpgradeVersion51521KLV13895_1591262170319,
  UpgradeVersion51522KLV141431595333613134,
  UpgradeVersion51522KLV141541596106174583,
  UpgradeVersion51522KLV141461596711567958,
  UpgradeVersion51521KLV142171597049144919,
  UpgradeVersion51524KLV146461599637163323,
  UpgradeVersion51524KLV144521600080442226,
  UpgradeVersion51526KLV150761604409817794,
  UpgradeVersion51527KLV153841607434200548,
  UpgradeVersion51528KLV145971610446802887,
  UpgradeVersion51527KLV153861610461214572,
  UpgradeVersion51528KLV155451611045781051,
  UpgradeVersion51529KLV15621_1612936023909,
  UpgradeVersion51531KLV160921617007203056,
  UpgradeVersion51532KLV158941618315887602,
  UpgradeVersion51531KLV16092_1619589044322,
  UpgradeVersion51534KLV155351626263782507,
  UpgradeVersion51538KLV170501631535152830,
  ExpectedFaultsOfEachJob1767225600000,
  ReasonOfRefusal1767312000000,
  FormsInDoubt1767398400000,
  ChangesThatWaitOn1767484800000,
  JobsOfOneRegistration1767571200000,
  SupplierItemNumbersAsTexts1767657600000,
];
