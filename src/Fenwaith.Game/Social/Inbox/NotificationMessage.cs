using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A note in the inbox.</summary>
/// <param name="MessageCode">One of <see cref="NoteCodes"/>.</param>
public sealed record NotificationMessage(string FromNick, string SendTime, string MessageCode, string Message, string MessageID)
{
    // Read marks for notes to all players are stored on this computer, because the server has only one copy of such a note.
    private const string ReadNotesKey = StaticIdentifiers.message_id_pref_key, SeenNotesKey = StaticIdentifiers.message_id_is_view_pref_key;

    /// <summary>
    /// The most read marks stored on this computer, more than any server has notes. Without a limit, a server could fill the file
    /// endlessly.
    /// </summary>
    private const int MaxMarks = 500;

    public bool IsRead { get; private set; }
    public bool IsSeen { get; private set; }
    public bool IsNew => !IsRead && !IsSeen;

    public string LocalTime => ToLocalTime(SendTime);

    /// <summary>The note in the player's language if the game wrote it, otherwise as it was typed.</summary>
    public string Text => Records.Split(Message, Separator.WarTime) is [var text, var time]
        ? NoteText.Read(MessageCode, text, FromNick, ToLocalTime(time))
        : NoteText.Read(MessageCode, Message, FromNick, time: "");

    /// <summary>When the note first arrived here.</summary>
    internal double ReceivedAt { get; set; } = Clock.Now;

    /// <summary>The note as a chat message.</summary>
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

    /// <summary>Marks the note as seen. The caller tells the server about all notes at once.</summary>
    internal void SetAsVisible()
    {
        if (IsSeen) return;
        IsSeen = true;
        if (IsForAll) Mark(SeenNotesKey);
    }

    /// <summary>Converts to this computer's time zone. Today's times have no date.</summary>
    private static string ToLocalTime(string sent)
    {
        var culture = CultureInfo.InvariantCulture;
        if (!DateTime.TryParseExact(sent, Records.TimeFormat, culture, DateTimeStyles.AssumeUniversal, out var time)) return sent;
        return time.ToString(time.Date == Clock.Local.Date ? "HH:mm" : "dd.MM HH:mm", culture);
    }

    private bool IsMarked(string list) => Records.SplitRecords(Preferences.GetText(list), Separator.Message).Contains(MessageID);

    private void Mark(string list)
    {
        var marked = Records.SplitRecords(Preferences.GetText(list), Separator.Message).Append(MessageID).TakeLast(MaxMarks);
        Preferences.Set(list, Records.JoinRecords(marked, Separator.Message));
    }
}
