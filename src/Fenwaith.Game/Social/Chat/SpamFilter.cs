namespace Fenwaith.Game;

/// <summary>Stops players from repeating a message within seconds. If they do it again, they are banned from the chats.</summary>
internal sealed class SpamFilter(ChatBan ban)
{
    private const double MaxIntervalSeconds = 3, PauseSeconds = 30;
    private const int SpamMessageCount = 3, MinSubstringLength = 4;

    /// <summary>When the player has written <see cref="_lastText"/> or something similar.</summary>
    private readonly List<double> _messageTimes = [];
    private string _lastText = "";

    /// <summary>When the player may repeat the message again. Null while nothing is forbidden.</summary>
    private double? _pauseEndTime;

    /// <summary>Whether the player may send a message. Has to be called for each one, because this also counts repetitions.</summary>
    public bool TryAcceptMessage(string text)
    {
        if (_pauseEndTime is { } pauseEndTime && Clock.Now >= pauseEndTime) Clear();
        if (IsSimilarToLast(text)) _messageTimes.Add(Clock.Now);
        else Clear(); // a different text also ends the pause
        _lastText = text;
        if (_messageTimes.Count >= SpamMessageCount) CheckSpeed();
        return _pauseEndTime == null;
    }

    /// <summary>Whether a message is similar to the last one, or the first one after a start or a pause.</summary>
    private bool IsSimilarToLast(string text) => _lastText == "" || Contains(_lastText, text) || Contains(text, _lastText);

    /// <summary>Short messages only count as whole words, because many texts contain them by chance, as "this" contains "hi".</summary>
    private static bool Contains(string text, string message) => message.Length < MinSubstringLength
        ? $" {text} ".Contains($" {message} ", StringComparison.Ordinal)
        : text.Contains(message, StringComparison.Ordinal);

    private void CheckSpeed()
    {
        var intervals = _messageTimes.Zip(_messageTimes.Skip(1), static (time, nextTime) => nextTime - time);
        var isSlow = intervals.Any(static interval => interval > MaxIntervalSeconds);
        if (isSlow)
        {
            _messageTimes.Clear(); // slow repetitions are allowed, such as greetings
            return;
        }
        _pauseEndTime = Clock.Now + PauseSeconds;
        ban.CountSpam();
    }

    public void Clear()
    {
        _messageTimes.Clear();
        _lastText = "";
        _pauseEndTime = null;
    }
}
