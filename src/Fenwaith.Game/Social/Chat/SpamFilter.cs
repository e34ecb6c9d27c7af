namespace Fenwaith.Game;

/// <summary>Stops players from repeating a message within seconds. If they do it again, they are banned from the chats.</summary>
internal sealed class SpamFilter(ChatBan ban)
{
    private const double MaxRepeatIntervalSeconds = 3, PauseSeconds = 30;
    private const int MaxRepeats = 3, MinSubstringLength = 4;

    /// <summary>When the player has written <see cref="_lastText"/> or something similar.</summary>
    private readonly List<double> _repeatTimes = [];
    private string _lastText = "";

    /// <summary>Null while the player may write.</summary>
    private double? _pauseEndTime;

    /// <summary>Counts a message that the player wants to send. Has to be called for each one, even if it is rejected for another reason.</summary>
    /// <returns>Whether the player may send the message.</returns>
    public bool CountMessage(string text)
    {
        if (Clock.Now >= _pauseEndTime) Clear();
        if (IsRepetition(text)) _repeatTimes.Add(Clock.Now);
        else Clear();
        _lastText = text;
        if (_repeatTimes.Count >= MaxRepeats) CheckRepeatTimes();
        return _pauseEndTime == null;
    }

    /// <summary>The first message after a start or a pause also counts as a repetition.</summary>
    private bool IsRepetition(string text) => _lastText == "" || Contains(_lastText, text) || Contains(text, _lastText);

    /// <summary>Short messages only count as whole words, because many texts contain them by chance, as "this" contains "hi".</summary>
    private static bool Contains(string text, string message) => message.Length < MinSubstringLength
        ? $" {text} ".Contains($" {message} ", StringComparison.Ordinal)
        : text.Contains(message, StringComparison.Ordinal);

    private void CheckRepeatTimes()
    {
        var intervals = _repeatTimes.Zip(_repeatTimes.Skip(1), static (time, nextTime) => nextTime - time);
        if (intervals.Any(static interval => interval > MaxRepeatIntervalSeconds))
        {
            _repeatTimes.Clear(); // slow repetitions are allowed, such as greetings
            return;
        }
        _pauseEndTime = Clock.Now + PauseSeconds;
        ban.CountSpam();
    }

    public void Clear()
    {
        _repeatTimes.Clear();
        _lastText = "";
        _pauseEndTime = null;
    }
}
