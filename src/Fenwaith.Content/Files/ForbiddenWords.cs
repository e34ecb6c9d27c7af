namespace Fenwaith.Content;

/// <summary>
/// Words that are forbidden in names and chats. Words with at least four letters also match inside other words, unless they begin with
/// <see cref="OffensiveWords.WholeWordPrefix"/>.
/// </summary>
public static class ForbiddenWords
{
    private const string
        EnglishWords =
            "fuck phuck motherf =shit shitty shithead shitface bullshit horseshit dipshit bitch whore slut asshole arsehole " +
            "faggot dickhead blowjob handjob cumshot porn dildo jizz masturb pedophil paedophil hitler =kkk =nazi =nazis " +
            "=cunt cunts =cock =cocks =dick =twat =wank =wanker =tits =ass =fag =fags =rape =rapist =nigger =niggers =nigga " +
            "=niggas =retard",
        RussianWords =
            "=хуй =хуи =хуя хуйн хуев хуил хуяр нахуй похуй нахуя охуел охуен охуит пизд =бля =блять =блядь =бляди блядин " +
            "блядск =сука =суки =сучка мудак мудач мудил мудоз =пидор =пидар пидорас пидарас =ебать =ебал =ебет =ебаный " +
            "ебанут ебанат =ебло =еблан заеб наеб выеб =уеб уеба уебе уеби уебк уебо уебу уебы доеб поеб долбоеб гандон " +
            "гондон залуп =шлюха =шлюхи =жопа =говно =дрочи гитлер",
        TransliteratedRussianWords =
            "=huy =hui =xuy =xui =xyi huylo huilo huynya huinya nahuy nahui pohuy pohui pizda pizde pizdu =blya blyad blyat " +
            "bliat bljad =cyka =suka =ebat =eblan zaeba dolboeb =pidor =pidar pidoras pidaras mudak gandon gondon zalupa " +
            "shluha shlyuha",
        ForbiddenSentences = "kill yourself;hang yourself;убей себя;убейся;иди на хер;пошел на хер;пошла на хер;иди в жопу;пошел в жопу";

    [Resource(StaticIdentifiers.VulgarWordListPath)]
    internal static string GetForbiddenWords() =>
        $"{EnglishWords} {RussianWords} {TransliteratedRussianWords}".Replace(" ", StaticIdentifiers.VulgarWordSeparator,
            StringComparison.Ordinal);

    [Resource(StaticIdentifiers.VulgarSentenceListPath)]
    internal static string GetForbiddenSentences() => ForbiddenSentences;
}
