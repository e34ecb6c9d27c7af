using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Remembers on this computer which notifications to all players this player has read or seen, because the server stores such a
/// notification only once.
/// </summary>
internal sealed class StoredNoteIds(string preferenceKey)
{
    /// <summary>
    /// Maximum number of notifications to remember. It is higher than the number of notifications on any server, and keeps the file from
    /// growing endlessly.
    /// </summary>
    private const int MaxStoredIds = 500;

    private IEnumerable<string> Ids => Records.SplitRecords(Preferences.GetText(preferenceKey), Separator.Message);

    public bool Contains(string noteId) => Ids.Contains(noteId);

    public void Add(string noteId) =>
        Preferences.Set(preferenceKey, Records.JoinRecords(Ids.Append(noteId).TakeLast(MaxStoredIds), Separator.Message));
}
