namespace Fenwaith.Game;

/// <summary>
/// All breakable objects of a map, in the same order on every client. For each broken object, the room stores the direction in which it
/// broke, so that players who join later see the same.
/// </summary>
public sealed class BreakableList : Component, IRegistered
{
    private const int SilentFencesPercent = 30; // chance that a fence is silent after an audible one

    private RoomNumbers? _headings; // the direction in which each object broke, or no number for an intact one
    private bool _wasLastFenceAudible;

    public IReadOnlyList<Breakable> Breakables { get; set; } = [];
    public static BreakableList? Instance => Registry<BreakableList>.NewestComponent;

    public override void OnStarted()
    {
        _headings = new(GameNetwork.Session, RoomKeys.BrokenObject, Breakables.Count);
        SyncWithRoom();
    }

    /// <summary>Updates objects that broke in this client's absence, and reports those that broke after it lost the connection.</summary>
    public void SyncWithRoom()
    {
        if (_headings is not { IsAvailable: true } headings) return;
        for (var i = 0; i < Breakables.Count; i++)
        {
            var breakable = Breakables[i];
            var storedHeading = headings.Get(i);
            if (storedHeading == null && breakable.BreakHeading is { } heading) headings.Set(i, heading);
            if (storedHeading != null && !breakable.IsGone) breakable.RestoreBrokenState(storedHeading.Value);
        }
    }

    /// <summary>Decides whether a falling fence makes a sound. In a row of fences some are silent, but never two in succession.</summary>
    internal bool DecideFenceSound()
    {
        _wasLastFenceAudible = !_wasLastFenceAudible || Dice.NextInteger(0, 100) >= SilentFencesPercent;
        return _wasLastFenceAudible;
    }

    internal void ReportBroken(Breakable breakable, int heading)
    {
        for (var i = 0; i < Breakables.Count; i++)
            if (Breakables[i] == breakable) _headings?.Set(i, heading);
    }

    /// <summary>Breaks the objects that another client has reported.</summary>
    internal void ApplyRoomChanges(IReadOnlyDictionary<string, Value> changes)
    {
        if (_headings == null) return;
        foreach (var (index, heading) in _headings.GetChanges(changes))
            if (!Breakables[index].IsGone) Breakables[index].Break(heading.Int);
    }
}
