using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// All breakable objects of a map, in the same order on every client. For each broken object, the room stores the direction in which it
/// broke, so that players who join later see the same.
/// </summary>
public sealed class BreakableList : Component, IRegistered
{
    /// <summary>Chance that a fence is silent after an audible one.</summary>
    private const int SilentFencesPercent = 30;

    private string[] _roomKeys = [];
    private bool _wasLastFenceAudible;

    public IReadOnlyList<Breakable> Breakables { get; set; } = [];
    public static BreakableList? Instance => Registry<BreakableList>.NewestComponent;

    public override void OnStarted()
    {
        _roomKeys = [.. Breakables.Select(static (_, i) => RoomKeys.BrokenObject + i.ToString(CultureInfo.InvariantCulture))];
        SyncWithRoom();
    }

    /// <summary>
    /// Updates objects that broke while this client wasn't in the room, without effects. Reports objects that broke only on this client,
    /// because the connection was already lost.
    /// </summary>
    public void SyncWithRoom()
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room is not { } room) return;
        for (var i = 0; i < _roomKeys.Length; i++)
        {
            var (breakable, storedHeading) = (Breakables[i], room[_roomKeys[i]]);
            var isStored = storedHeading.Kind == ValueKind.Int;
            if (isStored && !breakable.IsGone) breakable.RestoreBrokenState(storedHeading.Int);
            if (!isStored && breakable.BreakHeading is { } heading) GameNetwork.Client.Write(_roomKeys[i], heading);
        }
    }

    /// <summary>Decides whether a falling fence makes a sound. In a row of fences some are silent, but never two in succession.</summary>
    internal bool ShouldFenceMakeSound()
    {
        _wasLastFenceAudible = !_wasLastFenceAudible || Dice.NextInteger(0, 100) >= SilentFencesPercent;
        return _wasLastFenceAudible;
    }

    internal void ReportBroken(Breakable breakable, int heading)
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room == null) return;
        for (var i = 0; i < _roomKeys.Length; i++)
            if (Breakables[i] == breakable) GameNetwork.Client.Write(_roomKeys[i], heading);
    }

    /// <summary>Breaks the objects that another client has reported.</summary>
    internal void ApplyRoomChanges(IReadOnlyDictionary<string, Value> changes)
    {
        foreach (var (key, value) in changes)
        {
            if (!key.StartsWith(RoomKeys.BrokenObject, StringComparison.Ordinal)) continue;
            var index = Array.IndexOf(_roomKeys, key);
            if (index >= 0 && Breakables[index] is { IsGone: false } breakable) breakable.Break(value.Int);
        }
    }
}
