namespace Fenwaith.Game;

/// <summary>
/// Stops players from writing for a while if they repeat a message several times within seconds. If they do it again, they are banned from
/// the chat for days.
/// </summary>
internal sealed class SpamFilter(ChatBan ban)
{
    private const float MaxRepeatIntervalSeconds = 3, PauseSeconds = 30;
    private const int MaxRepeats = 3, MaxStrikes = 2, MinSubstringLength = 4;

    private readonly List<double> _repeatTimes = [];
    private string _lastText = "";
    private double _pauseEndTime;
    private int _repeatCount;

    /// <summary>
    /// Checks a message that the player wants to send. Has to be called for each one, even if it is rejected for another reason.
    /// </summary>
    /// <returns>Whether the player may send the message.</returns>
    public bool Accept(string text)
    {
        if (_pauseEndTime > 0 && Clock.Now >= _pauseEndTime) Clear();
        if (ContainsMessage(_lastText, text) || ContainsMessage(text, _lastText))
        {
            _repeatCount++;
            _repeatTimes.Add(Clock.Now);
        }
        else Clear(); // a different text ends the pause immediately
        _lastText = text;
        if (_repeatCount < MaxRepeats) return _pauseEndTime == 0;

        var intervals = _repeatTimes.Zip(_repeatTimes.Skip(1), static (time, nextTime) => nextTime - time);
        if (intervals.Any(static interval => interval > MaxRepeatIntervalSeconds))
        {
            _repeatTimes.Clear(); // slow repetitions are allowed, such as greetings
            _repeatCount = 0;
            return _pauseEndTime == 0;
        }
        _pauseEndTime = Clock.Now + PauseSeconds;
        ban.AddStrike(MaxStrikes);
        return false;
    }

    /// <summary>
    /// Whether a text contains a message. Short messages only count as whole words, because many texts contain them by chance: "this"
    /// contains "hi", for example.
    /// </summary>
    private static bool ContainsMessage(string text, string message) => message.Length is > 0 and < MinSubstringLength
        ? $" {text} ".Contains($" {message} ", StringComparison.Ordinal)
        : text.Contains(message, StringComparison.Ordinal);

    public void Clear()
    {
        _repeatTimes.Clear();
        _lastText = "";
        _pauseEndTime = 0;
        _repeatCount = 0;
    }
}
