using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A notification in the player's inbox.</summary>
/// <param name="MessageCode">Kind of notification, one of <see cref="NoteCodes"/>.</param>
public sealed record NotificationMessage(string FromNick, string SendTime, string MessageCode, string Message, string MessageID)
{
    // Notifications to all players exist only once on the server, so this computer stores which of them the player has read.
    private const string ReadNotesKey = StaticIdentifiers.message_id_pref_key, SeenNotesKey = StaticIdentifiers.message_id_is_view_pref_key;

    /// <summary>
    /// Maximum number of read notifications to remember on this computer. It is higher than the number of notifications on any server, and
    /// keeps the file from growing endlessly.
    /// </summary>
    private const int MaxStoredIds = 500;

    public bool IsRead { get; private set; }
    public bool IsSeen { get; private set; }
    public bool IsNew => !IsRead && !IsSeen;

    public string LocalTime => ToLocalTime(SendTime);

    /// <summary>
    /// Text of the notification. It is in the player's language if the game wrote it, otherwise as another player typed it.
    /// </summary>
    public string Text => Records.Split(Message, Separator.WarTime) is [var text, var time]
        ? NoteText.Read(MessageCode, text, FromNick, ToLocalTime(time))
        : NoteText.Read(MessageCode, Message, FromNick, warTime: "");

    /// <summary>When this client first received the notification.</summary>
    internal double ReceivedTime { get; set; } = Clock.Now;

    /// <summary>The notification as a chat message.</summary>
    internal ChatMessage AsChatMessage => new(FromNick, Message) { ReceivedTime = ReceivedTime };

    internal bool IsForEveryone => MessageCode == NoteCodes.FromServer;

    internal static NotificationMessage Read(FieldReader fields)
    {
        var (senderNick, sendTime, code, text, noteId) =
            (fields.ReadText(), fields.ReadText(), fields.ReadText(), fields.ReadText(), fields.ReadInt());
        var note = new NotificationMessage(senderNick, sendTime, code, text, noteId.ToString(CultureInfo.InvariantCulture));
        note.IsRead = note.IsForEveryone ? note.IsIdStored(ReadNotesKey) : fields.ReadText() != "0";
        note.IsSeen = note.IsForEveryone ? note.IsIdStored(SeenNotesKey) : fields.ReadText() != "0";
        return note;
    }

    public void SetAsRead()
    {
        if (IsRead) return;
        IsRead = true;
        if (IsForEveryone) StoreId(ReadNotesKey);
        else BackEndManager.Instance?.SetMessageAsRead(MessageID);
    }

    /// <summary>Marks the notification as seen. The caller reports all seen notifications to the server in a single request.</summary>
    internal void SetAsVisible()
    {
        if (IsSeen) return;
        IsSeen = true;
        if (IsForEveryone) StoreId(SeenNotesKey);
    }

    /// <summary>Converts a time from the server to this computer's time zone. Leaves out the date if it is today.</summary>
    private static string ToLocalTime(string serverTime)
    {
        var culture = CultureInfo.InvariantCulture;
        if (!DateTime.TryParseExact(serverTime, Records.TimeFormat, culture, DateTimeStyles.AssumeUniversal, out var parsedTime))
            return serverTime;
        return parsedTime.ToString(parsedTime.Date == Clock.Local.Date ? "HH:mm" : "dd.MM HH:mm", culture);
    }

    private bool IsIdStored(string preferenceKey) =>
        Records.SplitRecords(Preferences.GetText(preferenceKey), Separator.Message).Contains(MessageID);

    private void StoreId(string preferenceKey)
    {
        var storedIds = Records.SplitRecords(Preferences.GetText(preferenceKey), Separator.Message)
            .Append(MessageID)
            .TakeLast(MaxStoredIds);
        Preferences.Set(preferenceKey, Records.JoinRecords(storedIds, Separator.Message));
    }
}
