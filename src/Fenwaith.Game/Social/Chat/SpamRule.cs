namespace Fenwaith.Game;

/// <summary>Whoever says the same again and again within seconds has to pause; at the second time he is out of the chat for days.</summary>
internal static class SpamRule
{
    private const float MostSecondsBetween = 3, SecondsOfPause = 30;
    private const int MostAlike = 3, MostStrikes = 2, ShortestInside = 4;

    private static readonly List<double> _times = [];
    private static string _last = "";
    private static double _pausedUntil;
    private static int _alike;

    static SpamRule() => UserAccount.WhenPlayerLeaves(Forget);

    /// <summary>Has to hear each line, also one that is refused for another reason.</summary>
    public static bool Allows(string text)
    {
        if (_pausedUntil > 0 && Clock.Now >= _pausedUntil) Forget();
        if (Holds(_last, text) || Holds(text, _last))
        {
            _alike++;
            _times.Add(Clock.Now);
        }
        else Forget(); // something new ends a pause at once
        _last = text;
        if (_alike < MostAlike) return _pausedUntil == 0;

        var gaps = _times.Zip(_times.Skip(1), static (one, next) => next - one);
        if (gaps.Any(static gap => gap > MostSecondsBetween))
        {
            _times.Clear(); // nobody is in a hurry: a greeting may be said again
            _alike = 0;
            return _pausedUntil == 0;
        }
        _pausedUntil = Clock.Now + SecondsOfPause;
        ChatBanController.Strike(MostStrikes);
        return false;
    }

    /// <summary>A short line counts only as a whole word: much that is new holds it, as "this" and "hide" hold "hi".</summary>
    private static bool Holds(string text, string line) => line.Length is > 0 and < ShortestInside
        ? $" {text} ".Contains($" {line} ", StringComparison.Ordinal)
        : text.Contains(line, StringComparison.Ordinal);

    private static void Forget()
    {
        _times.Clear();
        _last = "";
        _pausedUntil = 0;
        _alike = 0;
    }
}
