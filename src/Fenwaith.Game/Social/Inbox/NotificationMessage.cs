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
    private const int MaxMarks = 500;

    public bool IsRead { get; private set; }
    public bool IsSeen { get; private set; }
    public bool IsNew => !IsRead && !IsSeen;

    public string LocalTime => ToLocalTime(SendTime);

    /// <summary>
    /// Text of the notification. It is in the player's language if the game wrote it, otherwise as another player typed it.
    /// </summary>
    public string Text => Records.Split(Message, Separator.WarTime) is [var text, var time]
        ? NoteText.Read(MessageCode, text, FromNick, ToLocalTime(time))
        : NoteText.Read(MessageCode, Message, FromNick, time: "");

    /// <summary>When this client first received the notification.</summary>
    internal double ReceivedAt { get; set; } = Clock.Now;

    /// <summary>The notification as a chat message.</summary>
    internal ChatMessage AsChatMessage => new(FromNick, Message) { ReceivedAt = ReceivedAt };

    internal bool IsForAll => MessageCode == NoteCodes.FromServer;

    internal static NotificationMessage Read(FieldReader fields)
    {
        var (from, time, code, text, number) = (fields.Text(), fields.Text(), fields.Text(), fields.Text(), fields.Int());
        var note = new NotificationMessage(from, time, code, text, number.ToString(CultureInfo.InvariantCulture));
        note.IsRead = note.IsForAll ? note.IsMarked(ReadNotesKey) : fields.Text() != "0";
        note.IsSeen = note.IsForAll ? note.IsMarked(SeenNotesKey) : fields.Text() != "0";
        return note;
    }

    public void SetAsRead()
    {
        if (IsRead) return;
        IsRead = true;
        if (IsForAll) Mark(ReadNotesKey);
        else BackEndManager.Instance?.SetMessageAsRead(MessageID);
    }

    /// <summary>Marks the notification as seen. The caller reports all seen notifications to the server in a single request.</summary>
    internal void SetAsVisible()
    {
        if (IsSeen) return;
        IsSeen = true;
        if (IsForAll) Mark(SeenNotesKey);
    }

    /// <summary>Converts a time from the server to this computer's time zone. Leaves out the date if it is today.</summary>
    private static string ToLocalTime(string sent)
    {
        var culture = CultureInfo.InvariantCulture;
        if (!DateTime.TryParseExact(sent, Records.TimeFormat, culture, DateTimeStyles.AssumeUniversal, out var time))
            return sent;
        return time.ToString(time.Date == Clock.Local.Date ? "HH:mm" : "dd.MM HH:mm", culture);
    }

    private bool IsMarked(string list) =>
        Records.SplitRecords(Preferences.GetText(list), Separator.Message).Contains(MessageID);

    private void Mark(string list)
    {
        var marked = Records.SplitRecords(Preferences.GetText(list), Separator.Message)
            .Append(MessageID)
            .TakeLast(MaxMarks);
        Preferences.Set(list, Records.JoinRecords(marked, Separator.Message));
    }
}
