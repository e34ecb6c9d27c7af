/*
 * Builds a nickname from one or two syllables of two fixed word lists, varies its case and adds
 * digits. Each choice takes its number from Dice, so the order and count of the draws, and the
 * order of the words, decide which name a seed yields. OwnNickname.ShortenOrCreate calls Create
 * when a player has no name, and Create passes its result back to OwnNickname.Shorten.
 */
namespace Fenwaith.Game;

/// <summary>Creates random nicknames of up to 12 characters. The same random seed must always produce the same name.</summary>
public static class NicknameGenerator
{
    /// <summary>
    /// Adding, removing or moving a word changes the names that existing seeds give. No word here
    /// exceeds three letters, or four in the long list, which keeps the longest name at 12.
    /// </summary>
    private static readonly string[] _shortSyllables = SplitWords(
        "din piv urr cq cup hsh ljj dk lol den old bob vik nik ep zet gta syp jd war max exo vip nmb ago wot jj fix " +
        "don axe sky mik jk iga red lu mko ser cba xgh bbt zsa ace lee fhw jab jjn aaa btr hem jz rfa bdp wj wed akv " +
        "ven xag drs all fab dtm jbc bot tim vad vn rde zee gad fm ak emo wth usb jxy fth thc zch rob ash pw fan dom " +
        "ian fu kot yst lia man jn xxx jac kai os aco gel dr tpo bbf heo alx ua raf cc mgl kon huk wzw yc nhk deb nus " +
        "art poi vic eng mgf yyj lg lom edy kan mo doc ala ept pio sum skb lis puh jim cut hks owl fox tak set yjs hi " +
        "dre axl is one xo bax koi aca aw mir jeb oli jcz loy tik hc sbp neo sir str jx col sid sb zac ant inf flo rz " +
        "mat ron wei gu iuz jom sam eco ice fbi iii dav jo hal tom zhx ryu bur jun mao apk di dan pon amr jt amx dem");

    private static readonly string[] _longSyllables = SplitWords(
        "ars akis mith xtab andr zaza drei iwar kivi trol delo flin dave hman wen nsi toky homa riky owen tenb rax " +
        "may irus serp cos acez zaqo kiel papa kkk tko kyza bkmz zevs dimm tron bnk mero yack xsd pepe luca tee zys " +
        "cam ylan agp alco kake oray yue pike kvin tyn zigi zan shug sim bmw bery gua vaha dkdb pray ren zooo rafi " +
        "paza otl ali qdl ricz ezio moka sarc sww ness win deng vady cino qush wawa jank tent sun wann bule ludy tuzk " +
        "kno iwan brs bakx biby zmrz eran kop nav pmic kmd rezo kpok vile eko she get yaya rcd zver kust ppph wesp " +
        "ankh aida fil jaa liar keng jsg jjx cska anti tara dyxi seer zlx shag xpom vovi luan dink joci yyk asus smz " +
        "olio smi bio leko ayyo aloy soda hsfr hako zsdi yoco rak pars mvp stis choo kobi azot bao mbds zed meht wali " +
        "emer scl mox aaaa ayo xmel siyu zxy dkka mosk mert zerg wxk ferz maxx boa bman dkey lier rama yoni reuf toks " +
        "yiku misi bkb bizi dash gelo");

    public static string Create()
    {
        // Numbers without an arm of their own share the last one, so short plus long is the most
        // common form. Arms with a separator take one more draw than the others.
        var nick = Dice.NextInteger(1, 10) switch
        {
            1 => PickShort() + PickShort(),
            2 => PickLong() + PickSeparator() + StringUtils.FirstCharToUpper(PickShort()),
            3 => PickLong() + PickSeparator() + PickShort(),
            4 => PickShort() + PickSeparator() + PickLong(),
            _ => PickShort() + PickLong(),
        };
        if (HasChance(percent: 29)) nick = StringUtils.FirstCharToUpper(nick);
        if (HasChance(percent: 6)) nick = nick.ToUpperInvariant();
        // Comes after the case changes, because a leading digit would leave FirstCharToUpper no
        // letter to raise. The number is drawn only if the chance succeeds.
        if (HasChance(percent: 49)) nick = PickNumber(limit: 99) + nick;
        // The longest case is 2 + 3 + 4 + 3 characters, such as "57foxhman123".
        return OwnNickname.Shorten(nick + PickNumber(limit: 999));
    }

    internal static string PickShort() => Pick(_shortSyllables);
    internal static string PickLong() => Pick(_longSyllables);

    /// <summary>Returns an empty string: separators are no longer used, but choosing one still takes a random number.</summary>
    internal static string PickSeparator() => Pick([""]);

    /// <summary>
    /// Relies on NextInteger excluding its upper bound, since an index equal to the length would
    /// throw.
    /// </summary>
    internal static string Pick(ReadOnlySpan<string> nameParts) => nameParts[Dice.NextInteger(0, nameParts.Length)];
    private static bool HasChance(int percent) => Dice.NextInteger(1, 100) <= percent;
    private static string PickNumber(int limit) => Dice.NextInteger(1, limit).ToString(CultureInfo.InvariantCulture);
    /// <summary>
    /// Each line of a list but the last ends in a space, without which two words would merge.
    /// </summary>
    private static string[] SplitWords(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
