using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A note in the inbox.</summary>
/// <param name="MessageCode">One of <see cref="NoteCodes"/>.</param>
public sealed record NotificationMessage(string FromNick, string SendTime, string MessageCode, string Message, string MessageID)
{
    // Notes to everybody are marked on this machine, for the server has only one copy of them.
    private const string ReadHere = StaticIdentifiers.message_id_pref_key, SeenHere = StaticIdentifiers.message_id_is_view_pref_key;

    /// <summary>More than there are at any server. They stay on this machine, so no host may add to them without an end.</summary>
    private const int MostMarks = 500;

    public bool IsRead { get; private set; }
    public bool IsSeen { get; private set; }
    public bool IsNew => !IsRead && !IsSeen;

    public string LocalTime => ToLocal(SendTime);

    /// <summary>In the player's language, as far as the game itself has written it.</summary>
    public string Text => Records.Split(Message, Separator.WarTime) is [var text, var time]
        ? NoteText.Read(MessageCode, text, FromNick, ToLocal(time))
        : NoteText.Read(MessageCode, Message, FromNick, time: "");

    /// <summary>When it came here first.</summary>
    internal double At { get; set; } = Clock.Now;

    /// <summary>The same as a line of a talk.</summary>
    internal ChatMessage Line => new(FromNick, Message) { At = At };

    internal bool IsForAll => MessageCode == NoteCodes.FromServer;

    internal static NotificationMessage Read(FieldReader fields)
    {
        var (from, time, code, text, number) = (fields.Text(), fields.Text(), fields.Text(), fields.Text(), fields.Whole());
        var note = new NotificationMessage(from, time, code, text, number.ToString(CultureInfo.InvariantCulture));
        note.IsRead = note.IsForAll ? note.IsMarked(ReadHere) : fields.Text() != "0";
        note.IsSeen = note.IsForAll ? note.IsMarked(SeenHere) : fields.Text() != "0";
        return note;
    }

    public void SetAsRead()
    {
        if (IsRead) return;
        IsRead = true;
        if (IsForAll) Mark(ReadHere);
        else BackEndManager.Instance?.SetMessageAsRead(MessageID);
    }

    /// <summary>The server hears of all at once.</summary>
    internal void SetAsVisible()
    {
        if (IsSeen) return;
        IsSeen = true;
        if (IsForAll) Mark(SeenHere);
    }

    /// <summary>By this machine's clock: the time alone for today.</summary>
    private static string ToLocal(string sent)
    {
        var culture = CultureInfo.InvariantCulture;
        if (!DateTime.TryParseExact(sent, Records.TimeForm, culture, DateTimeStyles.AssumeUniversal, out var time)) return sent;
        return time.ToString(time.Date == Clock.Local.Date ? "HH:mm" : "dd.MM HH:mm", culture);
    }

    private bool IsMarked(string list) => Records.Items(Preferences.Text(list), Separator.Message).Contains(MessageID);

    private void Mark(string list)
    {
        var marked = Records.Items(Preferences.Text(list), Separator.Message).Append(MessageID).TakeLast(MostMarks);
        Preferences.Set(list, Records.List(marked, Separator.Message));
    }
}
