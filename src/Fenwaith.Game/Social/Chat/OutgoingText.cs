namespace Fenwaith.Game;

/// <summary>Checks text that the player has typed before it is sent to others.</summary>
internal static class OutgoingText
{
    /// <summary>Whether a message may be sent to other players. If not, tells the player why.</summary>
    public static bool CheckCanBeSent(string text, ChatNotices notices)
    {
        if (FindProblem(text) is not { } problem) return true;
        notices.ShowRefusal(problem);
        return false;
    }

    /// <summary>Creates a message in lower case from text that the player has typed. If it may not be sent, tells them why.</summary>
    /// <returns>The message, or null if it may not be sent.</returns>
    public static ChatMessage? TryCreateMessage(string text, string ownNick, ChatNotices notices)
    {
        text = text.Trim().ToLowerInvariant();
        return CheckCanBeSent(text, notices) ? ChatMessage.CreateOwnMessage(ownNick, text) : null;
    }

    private static Phrase? FindProblem(string text)
    {
        if (text == "") return UiText.TypeMessageFirst;
        var isAllowed = RegexUtils.IsValidChatMessage(text) && Records.CleanText(text) == text;
        return isAllowed ? null : UiText.ForbiddenText.Format(FindRefusedCharacters(text));
    }

    /// <summary>Returns the characters that aren't allowed, separated by spaces.</summary>
    private static string FindRefusedCharacters(string text)
    {
        var refusedCharacters = text.EnumerateRunes()
            .Select(static character => $"{character}")
            .Where(static character => !RegexUtils.IsValidChatMessage(character));
        var characterList = string.Join(' ', refusedCharacters.Distinct());
        // If each character is allowed, the text contains one of the separators between records. All of these contain an asterisk.
        return characterList == "" ? "*" : characterList;
    }
}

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

    /// <summary>
    /// Whether the player may send a message. Has to be called for each one, even if it is rejected for another reason, because this also
    /// counts repetitions.
    /// </summary>
    public bool TryAcceptMessage(string text)
    {
        if (Clock.Now >= _pauseEndTime) Clear();
        if (IsRepetition(text)) _repeatTimes.Add(Clock.Now);
        else Clear();
        _lastText = text;
        if (_repeatTimes.Count >= MaxRepeats) PauseIfTooFast();
        return _pauseEndTime == null;
    }

    /// <summary>The first message after a start or a pause also counts as a repetition.</summary>
    private bool IsRepetition(string text) => _lastText == "" || Contains(_lastText, text) || Contains(text, _lastText);

    /// <summary>Short messages only count as whole words, because many texts contain them by chance, as "this" contains "hi".</summary>
    private static bool Contains(string text, string message) => message.Length < MinSubstringLength
        ? $" {text} ".Contains($" {message} ", StringComparison.Ordinal)
        : text.Contains(message, StringComparison.Ordinal);

    private void PauseIfTooFast()
    {
        var intervals = _repeatTimes.Zip(_repeatTimes.Skip(1), static (time, nextTime) => nextTime - time);
        var isSlow = intervals.Any(static interval => interval > MaxRepeatIntervalSeconds);
        if (isSlow)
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
