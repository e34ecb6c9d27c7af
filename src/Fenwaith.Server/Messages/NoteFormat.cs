namespace Fenwaith.Server;

/// <summary>A note in a player's inbox, as it is read from the table "message".</summary>
internal readonly record struct Note(
    string Nick, long Time, string Code, string Text, string Extra, long Id, int IsRead, int IsViewed);

/// <summary>A note that a player wants to send.</summary>
/// <param name="Extra">Additional data: the version of an inviting game, or the time of a war.</param>
internal readonly record struct NewNote(string Code, string Text, string Extra);

/// <summary>Reads and writes notes as text. Some have additional data, which follows their text after a separator.</summary>
internal static class NoteFormat
{
    /// <param name="code">The kind of the note; see <see cref="NoteCodes"/>.</param>
    public static NewNote Parse(string code, string message)
    {
        string[] parts = GetSeparator(code) is { } separator ? message.Split(separator, 2) : [message];
        var extra = parts.Length > 1 ? parts[1] : "";
        return new(code, EndpointRequest.ToSingleLine(parts[0]), EndpointRequest.ToSingleLine(extra));
    }

    /// <summary>Formats a note for the list. Platoon invitations lose their data, whose separator would end the entry.</summary>
    public static string FormatForInbox(Note note) => Format(note, includesExtra: note.Code == NoteCodes.WarDeclaration);

    public static string Format(Note note, bool includesExtra)
    {
        var text = Records.CleanText(note.Text); // messages from older servers may end with part of a separator
        if (includesExtra) text += GetSeparator(note.Code) + note.Extra;
        var time = Timestamps.Format(note.Time);
        return string.Join(Separator.Field, note.Nick, time, note.Code, text, note.Id, note.IsRead, note.IsViewed);
    }

    /// <returns>Null for kinds of notes without additional data.</returns>
    private static string? GetSeparator(string code) => code switch
    {
        NoteCodes.PlatoonInvitation => Separator.Record,
        NoteCodes.WarDeclaration => Separator.WarTime,
        _ => null,
    };
}
