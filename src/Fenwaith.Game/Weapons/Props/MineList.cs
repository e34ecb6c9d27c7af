using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// All mines of a map. Their order is the same on every machine, and a mine keeps its number when others are gone. The room remembers
/// which have burst: who comes later finds them gone.
/// </summary>
public sealed class MineList : Component, IKnown
{
    private string[] _keys = [];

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

    public override void Started()
    {
        _keys = [.. Mines.Select(static (_, i) => KeyOf(i))];
        CatchUp();
    }

    /// <summary>
    /// Takes away what burst while this machine was not in the room. What burst here alone, on a line that was lost already, it tells now.
    /// </summary>
    public void CatchUp()
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room is not { } room) return;
        for (var i = 0; i < _keys.Length; i++)
        {
            var hasBurst = room[_keys[i]].Kind == ValueKind.Int;
            if (hasBurst && !Mines[i].IsGone) Mines[i].Node.Destroy();
            if (!hasBurst && Mines[i].IsSetOff) GameNetwork.Client.Write(_keys[i], 1);
        }
    }

    /// <summary>A vehicle of this machine has set one off.</summary>
    internal static void Tell(int index, TankNetwork vehicle)
    {
        if (GameNetwork.IsOfflineGame || GameNetwork.Client.Room == null) return;
        vehicle.SendMineDetection(index);
        GameNetwork.Client.Write(KeyOf(index), 1);
    }

    /// <summary>Another machine has told of one, maybe later than it burst there.</summary>
    internal void Follow(IReadOnlyDictionary<string, Value> changed)
    {
        for (var i = 0; i < _keys.Length; i++)
            if (changed.ContainsKey(_keys[i])) DetectMineByIndex(i);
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
