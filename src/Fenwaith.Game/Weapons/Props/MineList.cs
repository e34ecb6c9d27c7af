namespace Fenwaith.Game;

/// <summary>All mines of a map. Their order is the same on every machine, and a mine keeps its number when others are gone.</summary>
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
