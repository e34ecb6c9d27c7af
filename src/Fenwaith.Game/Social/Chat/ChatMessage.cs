using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A chat message. Text from players is shown literally: colour tags have no effect, and line breaks are removed.</summary>
public sealed class ChatMessage
{
    private const string SystemLogin = "System", Gold = "#ffcb4d", Good = "#5fd9a4", Bad = "#ff5f52", Opaque = "ff";
    private const double ConfirmationSeconds = 2;

    // Two hexadecimal digits for each of the letters, chosen so that all names are bright enough on a dark background.
    private const string Letters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const string Shades = "8083878a8e9195989b9fa3a7aaadb1b4b7bbbec2c5c8cccfd2d6d9dce0e3e6eaedf0f4ff";

    public ChatMessage(string login, string content) => (Login, Content) = (ToOneLine(login), ToOneLine(content));

    /// <summary>When the message arrived here. Messages of different kinds are sorted by this time.</summary>
    public double ReceivedAt { get; init; } = Clock.Now;

    /// <summary>The sender's current nickname, even if they had another one when they wrote the message.</summary>
    public string Login => IsSystemMessage ? field : Nicks.GetCurrent(field);
    public string Content => NoticeText is { } told ? ToOneLine(told) : field;

    /// <summary>The text of a system message, which changes with the game's language.</summary>
    private Phrase? NoticeText { get; init; }
    private NoticeTone Tone { get; init; }

    /// <summary>Whether this is a message from the game itself. A player who is called "System" is shown like any other player.</summary>
    public bool IsSystemMessage { get; private init; }

    /// <summary>True until the server has confirmed the message. Nobody else can read it before then.</summary>
    public bool IsUnconfirmed { get; internal set; }

    /// <summary>True for the player's own message until the server sends it back. The message isn't added again then.</summary>
    internal bool IsEchoPending { get; set; }

    /// <summary>Creates a message that the player has just written.</summary>
    public static ChatMessage CreateOwn(string content) => new(ChatManager.OwnName, content) { IsUnconfirmed = true, IsEchoPending = true };

    public static ChatMessage FromSystem(string content) => new(SystemLogin, content) { IsSystemMessage = true };

    /// <summary>Creates a system message that tells the player the result of an action, their own or another player's.</summary>
    public static ChatMessage CreateNotice(Phrase content, NoticeTone tidings = NoticeTone.Plain) =>
        new("", "") { IsSystemMessage = true, NoticeText = content, Tone = tidings };

    /// <returns>Null if the record lacks a field or has one too many.</returns>
    public static ChatMessage? Read(string record)
    {
        if (Records.Split(record, Separator.Field) is not [var login, var content]) return null;
        var isWhole = !string.IsNullOrWhiteSpace(login) && !string.IsNullOrWhiteSpace(content);
        return isWhole ? new(login, content) : null;
    }

    /// <summary>The message as rich text for a label, with a line break at the end.</summary>
    public string GetMessage()
    {
        var (login, content) = (RichText.Escape(Login), RichText.Escape(Content));
        if (login == "") return $"<color={ColorOf(Tone)}>{content}</color>\n";
        if (IsSystemMessage) return $"<color=yellow>{login} : {content}</color>\n";
        var fate = IsUnconfirmed && Clock.Now - ReceivedAt > ConfirmationSeconds ? $" <color={Bad}>({Words.IsNotSent})</color>" : "";
        return $"<color={GetColorByLogin(Login)}>{login}</color> : {content}{fate}\n";
    }

    private static string ColorOf(NoticeTone tidings) => tidings switch
    {
        NoticeTone.Good => Good,
        NoticeTone.Bad => Bad,
        _ => Gold,
    };

    /// <summary>
    /// A player's colour, made from the first, middle and last letter of the name. It is the same on all clients, so players recognise each
    /// other by it.
    /// </summary>
    public static string GetColorByLogin(string login)
    {
        if (login == "") return "#" + GetShade(' ') + GetShade(' ') + GetShade(' ') + Opaque;
        var name = login.ToLowerInvariant();
        return "#" + GetShade(name[0]) + GetShade(name[name.Length / 2]) + GetShade(name[^1]) + Opaque;
    }

    private static string GetShade(char letter)
    {
        var place = Letters.IndexOf(letter);
        if (place < 0 && char.IsLetter(letter)) place = letter % Letters.Length; // otherwise all Russian names would be the same dark grey
        return Shades.Substring(2 * Math.Max(0, place), 2);
    }

    private static string ToOneLine(string text) => text.ReplaceLineEndings(" ").Trim();
}
