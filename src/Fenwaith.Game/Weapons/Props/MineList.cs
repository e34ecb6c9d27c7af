using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// All mines of a map. Their order is the same on every machine, and a mine keeps its number when others are gone. The room remembers
/// which have burst: who comes later finds them gone.
/// </summary>
public sealed class MineList : Component, IKnown
{
    public IReadOnlyList<MineController> Mines { get; set; } = [];

    public static MineList? Instance
    {
        get
        {
            if (Known<MineList>.One is { } mines) return mines;
            FWDebug.LogWarningOnce("MineList.instance is null! Either bad MineList.Instance call or MineList is not in the scene.");
            return null;
        }
    }

    public override void Started() => CatchUp();

    /// <summary>Takes away what burst while this machine was not in the room.</summary>
    public void CatchUp()
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room is not { } room) return;
        for (var i = 0; i < Mines.Count; i++)
            if (room[KeyOf(i)].Kind == ValueKind.Int && !Mines[i].IsGone) Mines[i].Node.Destroy();
    }

    /// <summary>A vehicle of this machine has set one off.</summary>
    internal static void Tell(int index, TankNetwork vehicle)
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room == null) return;
        vehicle.SendMineDetection(index);
        GameNetwork.Client.Write(KeyOf(index), 1);
    }

    private static string KeyOf(int index) => RoomKeys.BurstMine + index.ToString(CultureInfo.InvariantCulture);

    /// <summary>-1 for a mine that is not in the list.</summary>
    public int GetMyIndex(Node mine_position)
    {
        for (var i = 0; i < Mines.Count; i++)
            if (!Mines[i].IsGone && Mines[i].Node == mine_position) return i;
        return -1;
    }

    /// <summary>Another player has set one off.</summary>
    public void DetectMineByIndex(int index)
    {
        if (index >= 0 && index < Mines.Count && !Mines[index].IsGone) Mines[index].DetectMine();
    }
}
