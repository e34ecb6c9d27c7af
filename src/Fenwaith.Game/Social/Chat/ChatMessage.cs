using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A chat message. Text from players is shown literally: colour tags have no effect, and line breaks are removed.</summary>
public sealed class ChatMessage
{
    private const string SystemLogin = "System", NeutralColor = "#ffcb4d", GoodColor = "#5fd9a4", BadColor = "#ff5f52", OpaqueAlpha = "ff";
    private const double ConfirmationTimeoutSeconds = 2;

    // Colour values for the letters and digits of a player's name, as two hexadecimal digits each. All of them are bright enough to be
    // readable on a dark background.
    private const string ShadedCharacters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const string Shades = "8083878a8e9195989b9fa3a7aaadb1b4b7bbbec2c5c8cccfd2d6d9dce0e3e6eaedf0f4ff";

    public ChatMessage(string login, string content) => (Login, Content) = (ToOneLine(login), ToOneLine(content));

    /// <summary>When this client received the message. A chat's messages and system messages are sorted by this time.</summary>
    public double ReceivedTime { get; init; } = Clock.Now;

    /// <summary>The sender's current nickname, even if they had another one when they wrote the message.</summary>
    public string Login => IsSystemMessage ? field : NicknameTracker.GetCurrentNick(field);
    public string Content => NoticeText is { } notice ? ToOneLine(notice) : field;

    /// <summary>The text of a system message, which changes with the game's language.</summary>
    private Phrase? NoticeText { get; init; }
    private NoticeTone Tone { get; init; }

    /// <summary>Whether this is a message from the game itself. A player who is called "System" is shown like any other player.</summary>
    public bool IsSystemMessage { get; private init; }

    /// <summary>Whether the server hasn't confirmed the message yet. Until then, nobody else can read it.</summary>
    public bool IsUnconfirmed { get; internal set; }

    /// <summary>
    /// Whether this is the player's own message and the server hasn't sent it back yet. When it does, the message isn't added again.
    /// </summary>
    internal bool IsEchoPending { get; set; }

    /// <summary>Creates a message that the player has just written.</summary>
    public static ChatMessage CreateOwnMessage(string content) =>
        new(ChatManager.OwnName, content) { IsUnconfirmed = true, IsEchoPending = true };

    public static ChatMessage CreateSystemMessage(string content) => new(SystemLogin, content) { IsSystemMessage = true };

    /// <summary>Creates a system message that tells the player about something that they or another player have done.</summary>
    public static ChatMessage CreateNotice(Phrase content, NoticeTone tone = NoticeTone.Neutral) =>
        new("", "") { IsSystemMessage = true, NoticeText = content, Tone = tone };

    /// <returns>The message, or null if the record doesn't consist of a name and a text.</returns>
    public static ChatMessage? Read(string record)
    {
        if (Records.Split(record, Separator.Field) is not [var login, var content]) return null;
        var isComplete = !string.IsNullOrWhiteSpace(login) && !string.IsNullOrWhiteSpace(content);
        return isComplete ? new(login, content) : null;
    }

    /// <summary>Returns the message as rich text for a label, with a line break at the end.</summary>
    public string GetMessage()
    {
        var (login, content) = (RichText.Escape(Login), RichText.Escape(Content));
        if (login == "") return $"<color={GetToneColor(Tone)}>{content}</color>\n";
        if (IsSystemMessage) return $"<color=yellow>{login} : {content}</color>\n";
        var isLost = IsUnconfirmed && Clock.Now - ReceivedTime > ConfirmationTimeoutSeconds;
        var sendStatus = isLost ? $" <color={BadColor}>({UiText.MessageNotSent})</color>" : "";
        return $"<color={GetColorByLogin(Login)}>{login}</color> : {content}{sendStatus}\n";
    }

    private static string GetToneColor(NoticeTone tone) => tone switch
    {
        NoticeTone.Good => GoodColor,
        NoticeTone.Bad => BadColor,
        _ => NeutralColor,
    };

    /// <summary>
    /// Returns the colour for a player's name. It is calculated from the first, middle and last letter of the name, so it is the same on
    /// all clients and players recognise each other by it.
    /// </summary>
    public static string GetColorByLogin(string login)
    {
        if (login == "") return "#" + GetColorComponent(' ') + GetColorComponent(' ') + GetColorComponent(' ') + OpaqueAlpha;
        var name = login.ToLowerInvariant();
        return "#" + GetColorComponent(name[0]) + GetColorComponent(name[name.Length / 2]) + GetColorComponent(name[^1]) + OpaqueAlpha;
    }

    private static string GetColorComponent(char character)
    {
        var index = ShadedCharacters.IndexOf(character);
        // Other alphabets get different shades too. Otherwise, all Russian names would be the same dark grey.
        if (index < 0 && char.IsLetter(character)) index = character % ShadedCharacters.Length;
        return Shades.Substring(2 * Math.Max(0, index), 2);
    }

    private static string ToOneLine(string text) => text.ReplaceLineEndings(" ").Trim();
}
