namespace Fenwaith.Game;

/// <summary>Whoever says the same again and again within seconds has to pause; at the second time he is out of the chat for days.</summary>
internal static class SpamRule
{
    private const float MostSecondsBetween = 3, SecondsOfPause = 30;
    private const int MostAlike = 3, MostStrikes = 2;

    private static readonly List<double> _times = [];
    private static string _last = "";
    private static double _pausedUntil;
    private static int _alike;

    static SpamRule() => UserAccount.WhenPlayerLeaves(Forget);

    /// <summary>Has to hear each line, also one that is refused for another reason.</summary>
    public static bool Allows(string text)
    {
        if (_pausedUntil > 0 && Clock.Now >= _pausedUntil) Forget();
        if (_last.Contains(text, StringComparison.Ordinal) || text.Contains(_last, StringComparison.Ordinal))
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

    private static void Forget()
    {
        _times.Clear();
        _last = "";
        _pausedUntil = 0;
        _alike = 0;
    }
}
