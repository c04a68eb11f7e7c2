// The names of months and week days, and the texts of the two buttons, in every language there is.

interface Texts {
  /**
   * Both button texts are required, so a new language can't be added without them and their
   * getters need no English fallback.
   */
  done: string;
  cancel: string;
  /**
   * Twelve names from January on, split at each comma: a name must not contain one, and a space
   * after it would end up in the next name.
   */
  months?: string;
  /**
   * Only English, French and Dutch have this list; the other languages get the English short
   * names.
   */
  shortMonths?: string;
  /** From Monday, in Bengali from Sunday. */
  weeks?: string;
  /**
   * Must keep the same order of days as weeks, since callers get either list by the same method.
   */
  shortWeeks?: string;
}

// biome-ignore format: a line for each list
const table = {
  en_us: {
    done: 'Done', cancel: 'Cancel',
    months: 'January,February,March,April,May,June,July,August,September,October,November,December',
    shortMonths: 'Jan.,Feb.,Mar.,Apr.,May,Jun,Jul.,Aug.,Sep.,Oct.,Nov.,Dec.',
    weeks: 'Monday,Tuesday,Wednesday,Thursday,Friday,Saturday,Sunday',
    shortWeeks: 'Mon,Tue,Wed,Thur,Fri,Sat,Sun',
  },
  zh_cn: {
    done: '确定', cancel: '取消',
    months: '01,02,03,04,05,06,07,08,09,10,11,12',
    weeks: '星期一,星期二,星期三,星期四,星期五,星期六,星期日',
    shortWeeks: '周一,周二,周三,周四,周五,周六,周日',
  },
  pt_br: {
    done: 'Feito', cancel: 'Cancelar',
    months: 'Janeiro,Fevereiro,Março,Abril,Maio,Junho,Julho,Agosto,Setembro,Outubro,Novembro,Dezembro',
    weeks: 'Segunda,Terca,Quarta,Quinta,Sexta,Sabado,Domingo',
  },
  id: {
    done: 'Simpan', cancel: 'Batalkan',
    months: 'Januari,Februari,Maret,April,Mei,Juni,Juli,Agustus,September,Oktober,November,Desember',
    weeks: 'Senin,Selasa,Rabu,Kamis,Jumat,Sabtu,Minggu',
    shortWeeks: 'Sen,Sel,Rab,Kam,Jum,Sab,Min',
  },
  ar_eg: {
    done: 'تم', cancel: 'إلغاء',
    months: 'يناير,فبراير,مارس,أبريل,مايو,يونيو,يوليو,أغسطس,سبتمبر,أكتوبر,نوفمبر,ديسمبر',
    shortWeeks: 'ن,ث,ر,خ,ج,س,ح',
  },
  es: {
    done: 'Aceptar', cancel: 'Cancelar',
    months: 'Enero,Febrero,Marzo,Abril,Mayo,Junio,Julio,Agosto,Septiembre,Octubre,Noviembre,Diciembre',
    weeks: 'Lunes,Martes,Miércoles,Jueves,Viernes,Sábado,Domingo',
  },
  fr: {
    done: 'Accepter', cancel: 'Annuler',
    months: 'Janvier,Février,Mars,Avril,Mai,Juin,Juillet,Août,Septembre,Octobre,Novembre,Décembre',
    shortMonths: 'Janv.,Févr.,Mars,Avr.,Mai,Juin,Juil.,Août,Sept.,Oct.,Nov.,Déc.',
    weeks: 'Lundi,Mardi,Mercredi,Jeudi,Vendredi,Samedi,Dimanche',
    shortWeeks: 'Lun,Mar,Mer,Jeu,Ven,Sam,Dim',
  },
  ro: {
    done: 'Ok', cancel: 'Anulare',
    months: 'Ianuarie,Februarie,Martie,Aprilie,Mai,Iunie,Iulie,August,Septembrie,Octombrie,Noiembrie,Decembrie',
    weeks: 'Luni,Marți,Miercuri,Joi,Vineri,Sâmbătă,Duminică',
  },
  bn: {
    done: 'সম্পন্ন', cancel: 'বাতিল',
    months: 'জানুয়ারি,ফেব্রুয়ারি,মার্চ,এপ্রিল,মে,জুন,জুলাই,আগস্ট,সেপ্টেম্বর,অক্টোবর,নভেম্বর,ডিসেম্বর',
    weeks: 'রবিবার,সোমবার,মঙ্গলবার,বুধবার,বৃহস্পতিবার,শুক্রবার,শনিবার',
    shortWeeks: 'রবি,সোম,মঙ্গল,বুধ,বৃহস্পতি,শুক্র,শনি',
  },
  bs: {
    done: 'Gotovo', cancel: 'Otkaži',
    months: 'Januar,Februar,Mart,April,Maj,Juni,Juli,August,Septembar,Oktobar,Novembar,Decembar',
  },
  ar: {
    done: 'تم', cancel: 'ألغاء',
    months: 'كانون الثاني,شباط,آذار,نيسان,أيار,حزيران,تموز,آب,أيلول,تشرين الأول,تشرين الثاني,كانون الأول',
    weeks: 'الأثنين,الثلاثاء,الأربعاء,الخميس,الجمعة,السبت,الأحد',
  },
  jp: {
    done: '完了', cancel: 'キャンセル',
    months: '1月,2月,3月,4月,5月,6月,7月,8月,9月,10月,11月,12月',
    weeks: '月曜日,火曜日,水曜日,木曜日,金曜日,土曜日,日曜日',
    shortWeeks: '月,火,水,木,金,土,日',
  },
  ru: {
    done: 'Готово', cancel: 'Отмена',
    months: 'Январь,Февраль,Март,Апрель,Май,Июнь,Июль,Август,Сентябрь,Октябрь,Ноябрь,Декабрь',
    weeks: 'Понедельник,Вторник,Среда,Четверг,Пятница,Суббота,Воскресенье',
    shortWeeks: 'Пн,Вт,Ср,Чт,Пт,Сб,Вс',
  },
  de: {
    done: 'Fertig', cancel: 'Abbrechen',
    months: 'Januar,Februar,März,April,Mai,Juni,Juli,August,September,Oktober,November,Dezember',
    weeks: 'Montag,Dienstag,Mittwoch,Donnerstag,Freitag,Samstag,Sonntag',
    shortWeeks: 'Mo,Di,Mi,Do,Fr,Sa,So',
  },
  ko: {
    done: '완료', cancel: '취소',
    months: '1월,2월,3월,4월,5월,6월,7월,8월,9월,10월,11월,12월',
    weeks: '월요일,화요일,수요일,목요일,금요일,토요일,일요일',
    shortWeeks: '월,화,수,목,금,토,일',
  },
  it: {
    done: 'Salva', cancel: 'Annulla',
    months: 'Gennaio,Febbraio,Marzo,Aprile,Maggio,Giugno,Luglio,Agosto,Settembre,Ottobre,Novembre,Dicembre',
    weeks: 'Lunedì,Martedì,Mercoledì,Giovedì,Venerdì,Sabato,Domenica',
    shortWeeks: 'Lun,Mar,Mer,Gio,Ven,Sab,Dom',
  },
  hu: {
    done: 'Mentés', cancel: 'Mégsem',
    months: 'Január,Február,Március,Április,Május,Június,Július,Augusztus,Szeptember,Október,November,December',
    weeks: 'Hétfő,Kedd,Szerda,Csütörtök,Péntek,Szombat,Vasárnap',
    shortWeeks: 'H,K,Sze,Cs,P,Szo,V',
  },
  hr: {
    done: 'Završi', cancel: 'Odustani',
    months: 'Siječanj,Veljača,Ožujak,Travanj,Svibanj,Lipanj,Srpanj,Kolovoz,Rujan,Listopad,Studeni,Prosinac',
    weeks: 'Ponedjeljak,Utorak,Srijeda,Četvrtak,Petak,Subota,Nedjelja',
    shortWeeks: 'Pon,Uto,Sri,Čet,Pet,Sub,Ned',
  },
  uk: {
    done: 'Готово', cancel: 'Скасувати',
    months: 'Cічень,Лютий,Березень,Квітень,Травень,Червень,Липень,Серпень,Вересень,Жовтень,Листопад,Грудень',
    weeks: 'Понеділок,Вівторок,Середа,Четвер,П’ятниця,Субота,Неділя',
    shortWeeks: 'Пн,Вт,Ср,Чт,Пт,Сб,Нд',
  },
  tr: {
    done: 'Tamam', cancel: 'Vazgeç',
    months: 'Ocak,Şubat,Mart,Nisan,Mayıs,Haziran,Temmuz,Ağustos,Eylül,Ekim,Kasım,Aralık',
    weeks: 'Pazartesi,Salı,Çarşamba,Perşembe,Cuma,Cumartesi,Pazar',
    shortWeeks: 'Pzt,Sal,Çar,Per,Cum,Cmt,Paz',
  },
  vi: {
    done: 'Xong', cancel: 'Hủy',
    months: 'Tháng 1,Tháng 2,Tháng 3,Tháng 4,Tháng 5,Tháng 6,Tháng 7,Tháng 8,Tháng 9,Tháng 10,Tháng 11,Tháng 12',
    weeks: 'Thứ Hai,Thứ Ba,Thứ Tư,Thứ Năm,Thứ Sáu,Thứ Bảy,Chủ Nhật',
    shortWeeks: 'T2,T3,T4,T5,T6,T7,CN',
  },
  sr_cyrl: {
    done: 'Изабери', cancel: 'Откажи',
    months: 'Јануар,Фебруар,Март,Април,Мај,Јун,Јул,Август,Септембар,Октобар,Новембар,Децембар',
    weeks: 'Понедељак,Уторак,Среда,Четвртак,Петак,Субота,Недеља',
    shortWeeks: 'Пон,Уто,Сре,Чет,Пет,Суб,Нед',
  },
  sr_latn: {
    done: 'Izaberi', cancel: 'Otkaži',
    months: 'Januar,Februar,Mart,April,Maj,Jun,Jul,Avgust,Septembar,Oktobar,Novembar,Decembar',
    weeks: 'Ponedeljak,Utorak,Sreda,Četvrtak,Petak,Subota,Nedelja',
    shortWeeks: 'Pon,Uto,Sre,Čet,Pet,Sub,Ned',
  },
  nl: {
    done: 'Bewaar', cancel: 'Annuleer',
    months: 'Januari,Februari,Maart,April,Mei,Juni,Juli,Augustus,September,Oktober,November,December',
    shortMonths: 'Jan.,Febr.,Maart,Apr.,Mei,Juni,Juli,Aug.,Sept.,Okt.,Nov.,Dec.',
    weeks: 'Maandag,Dinsdag,Woensdag,Donderdag,Vrijdag,Zaterdag,Zondag',
    shortWeeks: 'Ma,Di,Wo,Do,Vr,Za,Zo',
  },
} satisfies Record<string, Texts>;

/**
 * Taken from the keys of the table, so a new entry there extends this type by itself. That works
 * because "satisfies" checks the entries against Texts without widening the keys to string.
 */
export type DateTimePickerLocale = keyof typeof table;

/**
 * The fallback matters only for a value that slipped past the type check, such as a cast string: a
 * key like "xx" finds nothing and gets English. Declaring the result as Texts lets callers read
 * the optional lists of every language.
 */
const textsOf = (locale: DateTimePickerLocale): Texts => table[locale] ?? table.en_us;

/**
 * Looks up the picker's texts, with English standing in at two levels: textsOf replaces an unknown
 * language as a whole, and the list getters replace a single list that a known language lacks.
 * Lists are split anew on each call, so a caller may change the array it gets without touching the
 * table.
 */
export class DatePickerI18n {
  static getLocaleDone(locale: DateTimePickerLocale): string {
    return textsOf(locale).done;
  }

  static getLocaleCancel(locale: DateTimePickerLocale): string {
    return textsOf(locale).cancel;
  }

  /**
   * Index 0 is January, so month m of a date stands at m - 1.
   */
  static getLocaleMonths(locale: DateTimePickerLocale, full = true): string[] {
    const list = full ? 'months' : 'shortMonths';
    // The fallback takes the same kind of list from English: German with full = false has no
    // shortMonths and gives "Jan.", "Feb." and so on, not its own full names. French gives
    // "Janv.", "Févr.".
    return (textsOf(locale)[list] ?? table.en_us[list]).split(',');
  }

  /**
   * Index 0 is Monday, but Sunday in Bengali, so a caller that turns a weekday into an index has
   * to treat "bn" apart. The short names differ in length, from "H" in Hungarian to "Thur" in
   * English.
   */
  static getLocaleWeeks(locale: DateTimePickerLocale, full = true): string[] {
    const { weeks, shortWeeks } = textsOf(locale);
    // Bosnian has no week days and ar_eg only short ones, so both give "Monday" to "Sunday" here.
    if (full) return (weeks ?? table.en_us.weeks).split(',');
    // Comes before the shortening below, so that a language's own short names win. It also serves
    // ar_eg, which has no full names to shorten.
    if (shortWeeks) return shortWeeks.split(',');
    // Without short names the full ones are cut to three characters: in pt_br "Segunda" becomes
    // "Seg" and "Terca" becomes "Ter". English is the last resort, for a language with neither
    // list: "bs" gives "Mon", "Tue", "Wed", "Thur" and so on.
    return weeks
      ? weeks.split(',').map((name) => name.slice(0, 3))
      : table.en_us.shortWeeks.split(',');
  }
}
