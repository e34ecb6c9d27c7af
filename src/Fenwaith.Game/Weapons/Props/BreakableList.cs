using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// All things of a map that give way. Their order is the same on every machine, and the room remembers which are broken: who comes
/// later finds trees lying and all else gone.
/// </summary>
public sealed class BreakableList : Component, IKnown
{
    private const int SilentFencesPercent = 30;

    private string[] _keys = [];
    private bool _wasFenceHeard;

    public IReadOnlyList<Breakable> Things { get; set; } = [];

    /// <summary>None on a map without.</summary>
    public static BreakableList? Instance => Known<BreakableList>.One;

    public override void Started()
    {
        _keys = [.. Things.Select(static (_, i) => RoomKeys.Broken + i.ToString(CultureInfo.InvariantCulture))];
        CatchUp();
    }

    /// <summary>
    /// Breaks in silence what broke while this machine was not in the room. What broke here alone, on a line that was lost already,
    /// it tells now.
    /// </summary>
    public void CatchUp()
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room is not { } room) return;
        for (var i = 0; i < _keys.Length; i++)
        {
            var heading = room[_keys[i]];
            if (heading.Kind != ValueKind.Int && Things[i].BrokenTowards is { } own) GameNetwork.Client.Write(_keys[i], own);
            if (heading.Kind == ValueKind.Int && Things[i] is { IsGone: false } thing) thing.HasBroken(heading.Int);
        }
    }

    /// <summary>Of fences that fall one after the other some are silent, but never two in a row.</summary>
    internal bool IsFenceHeard() => _wasFenceHeard = !_wasFenceHeard || Dice.Whole(0, 100) >= SilentFencesPercent;

    internal void Tell(Breakable thing, int heading)
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room == null) return;
        for (var i = 0; i < _keys.Length; i++)
            if (Things[i] == thing) GameNetwork.Client.Write(_keys[i], heading);
    }

    /// <summary>Another machine has driven into something.</summary>
    internal void Follow(IReadOnlyDictionary<string, Value> changed)
    {
        foreach (var (key, value) in changed)
        {
            if (!key.StartsWith(RoomKeys.Broken, StringComparison.Ordinal)) continue;
            var index = Array.IndexOf(_keys, key);
            if (index >= 0 && Things[index] is { IsGone: false } thing) thing.Break(value.Int);
        }
    }
}
