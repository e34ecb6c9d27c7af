namespace Fenwaith.Game;

/// <summary>
/// Stops players from writing for a while if they repeat a message several times within seconds. If they do it again, they are banned from
/// the chat for days.
/// </summary>
internal static class SpamFilter
{
    private const float MaxSecondsBetween = 3, PauseSeconds = 30;
    private const int MaxRepeats = 3, MaxStrikes = 2, MinPartLength = 4;

    private static readonly List<double> _repeatTimes = [];
    private static string _lastText = "";
    private static double _pausedUntil;
    private static int _repeats;

    static SpamFilter() => UserAccount.RegisterReset(Reset);

    /// <summary>
    /// Whether the player may send this message. Has to be called for each message, even if it is rejected for another reason.
    /// </summary>
    public static bool Allows(string text)
    {
        if (_pausedUntil > 0 && Clock.Now >= _pausedUntil) Reset();
        if (ContainsMessage(_lastText, text) || ContainsMessage(text, _lastText))
        {
            _repeats++;
            _repeatTimes.Add(Clock.Now);
        }
        else Reset(); // a different text ends the pause immediately
        _lastText = text;
        if (_repeats < MaxRepeats) return _pausedUntil == 0;

        var gaps = _repeatTimes.Zip(_repeatTimes.Skip(1), static (one, next) => next - one);
        if (gaps.Any(static gap => gap > MaxSecondsBetween))
        {
            _repeatTimes.Clear(); // slow repetitions are allowed, for example of a greeting
            _repeats = 0;
            return _pausedUntil == 0;
        }
        _pausedUntil = Clock.Now + PauseSeconds;
        ChatBanController.AddStrike(MaxStrikes);
        return false;
    }

    /// <summary>
    /// Whether a text contains a message. Short messages only count as whole words, because many texts contain them by chance: "this"
    /// contains "hi", for example.
    /// </summary>
    private static bool ContainsMessage(string text, string line) => line.Length is > 0 and < MinPartLength
        ? $" {text} ".Contains($" {line} ", StringComparison.Ordinal)
        : text.Contains(line, StringComparison.Ordinal);

    private static void Reset()
    {
        _repeatTimes.Clear();
        _lastText = "";
        _pausedUntil = 0;
        _repeats = 0;
    }
}
