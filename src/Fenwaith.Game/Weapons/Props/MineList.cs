using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// All mines of a map, in the same order on every client. A mine keeps its index when others have exploded. Clients notify each other
/// directly when a mine is triggered. The room also stores it, so that the mine is gone for players who join later.
/// </summary>
public sealed partial class MineList : Component, IRegistered
{
    private string[] _roomKeys = [];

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
        _roomKeys = [.. Mines.Select(static (_, i) => RoomKeys.ExplodedMine + i.ToString(CultureInfo.InvariantCulture))];
        SyncWithRoom();
    }

    /// <summary>
    /// Removes the mines that exploded while this client wasn't in the room. Reports mines that exploded only on this client, because the
    /// connection was already lost.
    /// </summary>
    public void SyncWithRoom()
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room is not { } room) return;
        for (var i = 0; i < _roomKeys.Length; i++)
        {
            var hasExploded = room[_roomKeys[i]].Kind == ValueKind.Int;
            if (hasExploded && !Mines[i].IsGone) Mines[i].Node.Destroy();
            if (!hasExploded && Mines[i].IsTriggered) GameNetwork.Client.Write(_roomKeys[i], 1);
        }
    }

    /// <summary>Reports a mine that a vehicle of this client has triggered.</summary>
    internal void ReportTriggered(MineController mine, TankNetwork vehicle)
    {
        var index = GetIndex(mine.Node);
        if (index < 0 || GameNetwork.IsOfflineGame || GameNetwork.Client.Room == null) return;
        vehicle.SendMineDetection(index);
        GameNetwork.Client.Write(_roomKeys[index], 1);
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
        for (var i = 0; i < _roomKeys.Length; i++)
            if (changes.ContainsKey(_roomKeys[i])) TriggerMine(i);
    }

    /// <summary>Triggers a mine that another player has set off.</summary>
    public void TriggerMine(int index)
    {
        if (index >= 0 && index < Mines.Count && !Mines[index].IsGone) Mines[index].Trigger();
    }
}
