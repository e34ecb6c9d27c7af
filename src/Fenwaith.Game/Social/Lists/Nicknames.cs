namespace Fenwaith.Game;

/// <summary>
/// The new nicknames of players who have changed theirs while the game was running. Nobody else ever gets a former nickname, so friends,
/// teammates and blocked players are still recognised by it.
/// </summary>
internal static class Nicknames
{
    private static readonly Dictionary<string, string> _newNicksByOld = [];

    static Nicknames() => PlayerData.RegisterReset(_newNicksByOld.Clear);

    public static IEnumerable<string> NewNicks => _newNicksByOld.Values;

    /// <summary>Returns a player's current nickname, given the current one or a former one.</summary>
    public static string GetCurrentNick(string nick)
    {
        while (_newNicksByOld.TryGetValue(nick, out var newNick)) nick = newNick;
        return nick;
    }

    public static void AddChange(string oldNick, string newNick)
    {
        _newNicksByOld[oldNick] = newNick;
        _newNicksByOld.Remove(newNick); // if a player returned to a former nickname, GetCurrentNick would otherwise loop forever
    }
}
