namespace Fenwaith.Game;

/// <summary>
/// All mines of a map, in the same order on every client. A mine keeps its index when others have exploded. Clients notify each other
/// directly when a mine is triggered. The room also stores it, so that the mine is gone for players who join later.
/// </summary>
public sealed partial class MineList : Component, IRegistered
{
    private const int Exploded = 1; // the number that the room stores for a mine that is gone

    private RoomNumbers? _states;

    public IReadOnlyList<MineController> Mines { get; init; } = [];

    public static MineList? Instance
    {
        get
        {
            if (Registry<MineList>.NewestComponent is { } mines) return mines;
            LogOnce.Warn("MineList.instance is null! Either bad MineList.Instance call or MineList is not in the scene.");
            return null;
        }
    }

    public override void OnStarted()
    {
        _states = new(GameNetwork.Session, RoomKeys.ExplodedMine, Mines.Count);
        SyncWithRoom();
    }

    /// <summary>
    /// Called when the map has loaded, and after a reconnect. Removes mines that have exploded in the meantime, and
    /// reports mines that were triggered here without a connection.
    /// </summary>
    public void SyncWithRoom()
    {
        if (_states is not { IsAvailable: true } states) return;
        for (var i = 0; i < Mines.Count; i++)
        {
            var hasExploded = states.Get(i) != null;
            if (hasExploded && !Mines[i].IsGone) Mines[i].Node.Destroy();
            if (!hasExploded && Mines[i].IsTriggered) states.Set(i, Exploded);
        }
    }

    /// <summary>Reports a mine that a vehicle of this client has triggered.</summary>
    internal void ReportTriggered(MineController mine, TankNetwork network)
    {
        var index = GetIndex(mine.Node);
        var isOnList = index >= 0;
        if (!isOnList || _states is not { IsAvailable: true } states) return;
        network.Calls?.SendTriggeredMine(index);
        states.Set(index, Exploded);
    }

    private int GetIndex(Node mineNode)
    {
        for (var i = 0; i < Mines.Count; i++)
            if (!Mines[i].IsGone && Mines[i].Node == mineNode) return i;
        return -1;
    }

    /// <summary>Triggers the mines that other clients have reported through the room, possibly some time after the explosion.</summary>
    internal void ApplyRoomChanges(IReadOnlyDictionary<string, Value> changes)
    {
        if (_states == null) return;
        foreach (var (index, _) in _states.GetChanges(changes)) TriggerMine(index);
    }

    /// <summary>Triggers a mine that another player has set off.</summary>
    public void TriggerMine(int index)
    {
        if (index >= 0 && index < Mines.Count && !Mines[index].IsGone) Mines[index].Trigger();
    }
}
