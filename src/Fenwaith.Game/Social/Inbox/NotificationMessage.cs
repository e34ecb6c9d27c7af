namespace Fenwaith.Game;

/// <summary>A notification in the player's inbox. <see cref="PlayerInbox"/> replaces it when the player has read it.</summary>
/// <param name="MessageCode">Kind of notification, one of <see cref="NoteCodes"/>.</param>
public sealed partial record NotificationMessage(string FromNick, string SendTime, string MessageCode, string Message, string MessageID)
{
    public bool IsRead { get; internal init; }

    /// <summary>Whether the player has seen the notification in the list, even if they haven't opened it.</summary>
    public bool IsSeen { get; internal init; }
    public bool IsNew => !IsRead && !IsSeen;

    public string LocalTime => ToLocalTime(SendTime);

    /// <summary>The text in the player's language if the game wrote it, otherwise as another player typed it.</summary>
    public string Text => Records.Split(Message, Separator.WarTime) is [var text, var time]
        ? NoteText.Read(MessageCode, text, FromNick, ToLocalTime(time))
        : NoteText.Read(MessageCode, Message, FromNick, warTime: "");

    internal double ReceivedTime { get; init; } = Clock.Now;
    internal ChatMessage AsChatMessage => new(FromNick, Message) { ReceivedTime = ReceivedTime };

    internal bool IsForEveryone => MessageCode == NoteCodes.FromServer;

    /// <summary>Reads a notification from the server, which doesn't know whether the player has read one that is for everyone.</summary>
    internal static NotificationMessage Read(FieldReader fields)
    {
        var (senderNick, sendTime, code, text, noteId) =
            (fields.ReadText(), fields.ReadText(), fields.ReadText(), fields.ReadText(), fields.ReadInt());
        var note = new NotificationMessage(senderNick, sendTime, code, text, noteId.ToString(CultureInfo.InvariantCulture));
        return note.IsForEveryone ? note : note with { IsRead = fields.ReadText() != "0", IsSeen = fields.ReadText() != "0" };
    }

    /// <summary>Converts a time from the server to this computer's time zone. Leaves out the date if it is today.</summary>
    private static string ToLocalTime(string serverTime)
    {
        var culture = CultureInfo.InvariantCulture;
        if (!DateTime.TryParseExact(serverTime, Records.TimeFormat, culture, DateTimeStyles.AssumeUniversal, out var parsedTime))
            return serverTime;
        return parsedTime.ToString(parsedTime.Date == Clock.Local.Date ? "HH:mm" : "dd.MM HH:mm", culture);
    }
}
