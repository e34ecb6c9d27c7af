using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// One line of a chat. Whatever a player has typed is shown letter by letter: it colours nothing and makes no second line.
/// </summary>
public sealed class ChatMessage
{
    private const string SystemLogin = "System", Gold = "#ffcb4d", Good = "#5fd9a4", Bad = "#ff5f52", Opaque = "ff";
    private const double SecondsToArrive = 2;

    // Two digits for each of the letters: all names are bright enough on dark ground.
    private const string Letters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const string Shades = "8083878a8e9195989b9fa3a7aaadb1b4b7bbbec2c5c8cccfd2d6d9dce0e3e6eaedf0f4ff";

    public ChatMessage(string login, string content) => (Login, Content) = (OneLine(login), OneLine(content));

    /// <summary>When it came here, by which lines of several kinds are put in order.</summary>
    public double At { get; init; } = Clock.Now;

    /// <summary>As he is called now, also in his older lines.</summary>
    public string Login => IsSystemMessage ? field : Nicks.Now(field);
    public string Content => Told is { } told ? OneLine(told) : field;

    /// <summary>What the game has told, which follows the player into another language.</summary>
    private Phrase? Told { get; init; }
    private Tidings Tidings { get; init; }

    /// <summary>The game itself speaks. No player can: whoever calls himself "System" is shown like all others.</summary>
    public bool IsSystemMessage { get; private init; }

    /// <summary>The server does not have it, so nobody else can read it.</summary>
    public bool IsAwaited { get; internal set; }

    /// <summary>An answer of the server may still hold it, and then means this one.</summary>
    internal bool IsSaidHere { get; set; }

    /// <summary>What the player himself has just written.</summary>
    public static ChatMessage Own(string content) => new(ChatManager.OwnName, content) { IsAwaited = true, IsSaidHere = true };

    public static ChatMessage OfSystem(string content) => new(SystemLogin, content) { IsSystemMessage = true };

    /// <summary>Tells the player what has come of something that he or another one did.</summary>
    public static ChatMessage Notice(Phrase content, Tidings tidings = Tidings.Plain) =>
        new("", "") { IsSystemMessage = true, Told = content, Tidings = tidings };

    /// <returns>None when the record lacks a field or has one too many.</returns>
    public static ChatMessage? Read(string record)
    {
        if (Records.Split(record, Separator.Field) is not [var login, var content]) return null;
        var isWhole = !string.IsNullOrWhiteSpace(login) && !string.IsNullOrWhiteSpace(content);
        return isWhole ? new(login, content) : null;
    }

    /// <summary>For a label that shows coloured text, with the line's end.</summary>
    public string GetMessage()
    {
        var (login, content) = (RichText.Escape(Login), RichText.Escape(Content));
        if (login == "") return $"<color={ColorOf(Tidings)}>{content}</color>\n";
        if (IsSystemMessage) return $"<color=yellow>{login} : {content}</color>\n";
        var fate = IsAwaited && Clock.Now - At > SecondsToArrive ? $" <color={Bad}>({Words.IsNotSent})</color>" : "";
        return $"<color={GetColorByLogin(Login)}>{login}</color> : {content}{fate}\n";
    }

    private static string ColorOf(Tidings tidings) => tidings switch
    {
        Tidings.Good => Good,
        Tidings.Bad => Bad,
        _ => Gold,
    };

    /// <summary>The same everywhere, so that players know each other by it: made of the first, the middle and the last letter.</summary>
    public static string GetColorByLogin(string login)
    {
        if (login == "") return "#" + Shade(' ') + Shade(' ') + Shade(' ') + Opaque;
        var name = login.ToLowerInvariant();
        return "#" + Shade(name[0]) + Shade(name[name.Length / 2]) + Shade(name[^1]) + Opaque;
    }

    private static string Shade(char letter)
    {
        var place = Letters.IndexOf(letter);
        if (place < 0 && char.IsLetter(letter)) place = letter % Letters.Length; // or all Russian names would be the same dark grey
        return Shades.Substring(2 * Math.Max(0, place), 2);
    }

    private static string OneLine(string text) => text.ReplaceLineEndings(" ").Trim();
}
