namespace Fenwaith.Game;

/// <summary>
/// Players who repeat a message several times within seconds can't write for a while. The second time they are banned from the chat for
/// days.
/// </summary>
internal static class SpamRule
{
    private const float MostSecondsBetween = 3, SecondsOfPause = 30;
    private const int MostAlike = 3, MostStrikes = 2, ShortestInside = 4;

    private static readonly List<double> _times = [];
    private static string _last = "";
    private static double _pausedUntil;
    private static int _alike;

    static SpamRule() => UserAccount.WhenPlayerLeaves(Forget);

    /// <summary>Has to be called for every message, even if it is refused for another reason.</summary>
    public static bool Allows(string text)
    {
        if (_pausedUntil > 0 && Clock.Now >= _pausedUntil) Forget();
        if (Holds(_last, text) || Holds(text, _last))
        {
            _alike++;
            _times.Add(Clock.Now);
        }
        else Forget(); // a new text ends the pause at once
        _last = text;
        if (_alike < MostAlike) return _pausedUntil == 0;

        var gaps = _times.Zip(_times.Skip(1), static (one, next) => next - one);
        if (gaps.Any(static gap => gap > MostSecondsBetween))
        {
            _times.Clear(); // repeated slowly, which is allowed: a greeting, for example
            _alike = 0;
            return _pausedUntil == 0;
        }
        _pausedUntil = Clock.Now + SecondsOfPause;
        ChatBanController.Strike(MostStrikes);
        return false;
    }

    /// <summary>
    /// Whether a text contains a message. Short ones have to be whole words, since many texts contain them by chance, as "this" contains
    /// "hi".
    /// </summary>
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
