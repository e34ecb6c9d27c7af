using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>Members that a later part of the game fills say so once, and do nothing.</summary>
public static class StillToCome
{
    private static readonly HashSet<string> _told = [];

    static StillToCome() => GameHost.Fresh += _told.Clear;

    /// <param name="owner">The class that the member stands in.</param>
    public static void Tell(string owner, [CallerMemberName] string member = "")
    {
        if (_told.Add($"{owner}.{member}")) Log.Info($"{owner}.{member} is still to come.");
    }
}
