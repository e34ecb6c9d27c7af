namespace Fenwaith.Game;

/// <summary>The start positions of both teams. A map has two groups of them, and the room selects one.</summary>
public sealed class StartPositions : Component, IRegistered
{
    private const int PositionsPerTeam = 7;

    private readonly Node?[] _teamA = new Node?[PositionsPerTeam], _teamB = new Node?[PositionsPerTeam];
    private int _groupIndex = -1;

    /// <summary>Root nodes of the groups. Each contains the nodes "AteamPos1" to "AteamPos7" and "BteamPos1" to "BteamPos7".</summary>
    public IReadOnlyList<Node> group { get; set; } = [];

    public static StartPositions? Instance =>
        Registry<StartPositions>.NewestComponent.OrLogError("This map has no node \"StartPositions\".");

    /// <summary>Finds a player's start position in a group of positions, or another one for the same team if it is missing.</summary>
    public Node? Find(int groupIndex, bool isTeamA, int orderInTeam)
    {
        Setup(groupIndex);
        if (GetPositionForPlayer(isTeamA, orderInTeam) is { } startPosition) return startPosition;
        Log.Warn($"Trying resolve SPARE start position for {isTeamA}, {orderInTeam}");
        return GetSparePositionForPlayer(isTeamA);
    }

    public void Setup(int startPositionsGroupId)
    {
        var newGroupIndex = Math.Clamp(startPositionsGroupId, 0, 1);
        if (newGroupIndex >= group.Count) newGroupIndex = 0;
        if (newGroupIndex == _groupIndex || group.Count == 0) return;
        _groupIndex = newGroupIndex;
        for (var i = 0; i < PositionsPerTeam; i++)
            (_teamA[i], _teamB[i]) = (Find("AteamPos", i + 1), Find("BteamPos", i + 1));
    }

    public Node? GetPositionForPlayer(bool isTeamA, int playerOrderInTeam) =>
        playerOrderInTeam is >= 1 and <= PositionsPerTeam ? (isTeamA ? _teamA : _teamB)[playerOrderInTeam - 1] : null;

    /// <summary>The team's second-to-last start position. Used for players whose own start position is missing.</summary>
    public Node? GetSparePositionForPlayer(bool isTeamA) => GetPositionForPlayer(isTeamA, PositionsPerTeam - 1);

    private Node? Find(string namePrefix, int positionNumber)
    {
        var name = namePrefix + positionNumber.ToString(CultureInfo.InvariantCulture);
        var positionNode = SceneNodeUtils.GetChildByName(group[_groupIndex], name);
        if (positionNode != null) return positionNode;
        Log.Error($"Failed Find team pos '{name}' in group {group[_groupIndex].Name}. FIX: Add this position to group.");
        return null;
    }
}
