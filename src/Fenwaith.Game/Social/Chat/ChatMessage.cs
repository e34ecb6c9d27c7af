namespace Fenwaith.Game;

/// <summary>A chat message. Text from players is shown literally: colour tags have no effect, and line breaks are removed.</summary>
public sealed partial class ChatMessage
{
    private const string SystemLogin = "System";

    /// <summary>How far a message by this player has got. Messages from others are complete from the start.</summary>
    private enum DeliveryState
    {
        Complete, // the server has sent the message back, together with those of other players
        Unconfirmed, // the message is shown in the chat, but the server may not have it yet
        Confirmed, // the server has stored the message
    }

    private DeliveryState _delivery;

    public ChatMessage(string login, string content)
    {
        Login = ToOneLine(login);
        Content = ToOneLine(content);
    }

    /// <summary>When this client received the message. A chat's messages and system messages are sorted by this time.</summary>
    public double ReceivedTime { get; init; } = Clock.Now;

    /// <summary>The sender's current nickname, even if they had another one when they wrote the message.</summary>
    public string Login => IsSystemMessage ? field : Nicknames.GetCurrentNick(field);
    public string Content => NoticeText is { } notice ? ToOneLine(notice) : field;

    /// <summary>The text of a system message, which changes with the game's language. Null for messages from players.</summary>
    private Phrase? NoticeText { get; init; }
    internal NoticeTone Tone { get; private init; }

    /// <summary>Whether this is a message from the game itself. The sender's name doesn't tell, because players can be called "System".</summary>
    public bool IsSystemMessage { get; private init; }

    /// <summary>Whether the server hasn't confirmed the message yet. Until then, nobody else can read it.</summary>
    public bool IsUnconfirmed => _delivery == DeliveryState.Unconfirmed;

    /// <summary>Whether the player has written the message and the server hasn't sent it back yet.</summary>
    internal bool IsAwaitingReturn => _delivery != DeliveryState.Complete;

    public static ChatMessage CreateOwnMessage(string ownNick, string content) =>
        new(ownNick, content) { _delivery = DeliveryState.Unconfirmed };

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

    internal void OnConfirmed()
    {
        if (IsUnconfirmed) _delivery = DeliveryState.Confirmed; // the server may have sent the message back already
    }

    internal void OnSentBack() => _delivery = DeliveryState.Complete;
    private static string ToOneLine(string text) => text.ReplaceLineEndings(" ").Trim();
}
