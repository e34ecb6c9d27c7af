namespace Fenwaith.Game;

/// <summary>Ids of notifications, stored on this computer. Only the newest ones are kept.</summary>
internal sealed class StoredNoteIds(string preferenceKey)
{
    /// <summary>More than there are notifications on any server. Keeps the file from growing endlessly.</summary>
    private const int MaxStoredIds = 500;

    private IEnumerable<string> Ids => Records.SplitRecords(Preferences.GetText(preferenceKey), Separator.Message);

    public bool Contains(string noteId) => Ids.Contains(noteId);

    public void Add(string noteId) =>
        Preferences.Set(preferenceKey, Records.JoinRecords(Ids.Append(noteId).TakeLast(MaxStoredIds), Separator.Message));
}
