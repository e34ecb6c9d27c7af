namespace Fenwaith.Game;

/// <summary>Who takes part in a battle, in the order from which ids, sides and places follow. Everybody in the room reads the same list.</summary>
public sealed class StartingList
{
    private const int RecordsWithTeam = 5, SideA = 1;

    private readonly string[] _startingList;

    public StartingList(string netPlayerName, string[] playerList)
    {
        // A name that ends in a line feed would make two players of one.
        (NetPlayerName, _startingList) = (netPlayerName.Trim(), Array.ConvertAll(playerList, static record => record.Trim()));
        FWDebug.Log("StartingList: " + Serialize());
    }

    public string NetPlayerName { get; }

    public string Serialize() => StringUtils.JoinByNewLine(_startingList);
    public static StartingList DeSerialize(string netPlayerName, string? serialized) => new(netPlayerName, StringUtils.ToArrayByNewLine(serialized));

    /// <summary>The place in the list, from 1; 0 for nobody.</summary>
    public int GetPlayerId(string netPlayerName)
    {
        var id = Array.IndexOf(_startingList, netPlayerName.Trim()) + 1;
        if (id == 0) FWDebug.LogError("Not on the starting list: " + netPlayerName);
        return id;
    }

    public int GetPlayerId() => GetPlayerId(NetPlayerName);
    public bool IsMyPlayerOnList() => GetPlayerId() > 0;

    /// <summary>The platoon or, in a clan war, the side.</summary>
    public int GetTeamID(string netPlayerName) => GameNetwork.DepackTeamIdFromNetPlayerName(netPlayerName);
    public int GetTeamID(int playerId) => Has(playerId) ? GetTeamID(_startingList[playerId - 1]) : 0;

    public bool IsPlayerInTeamA(int playerId) => Has(playerId) && (TeamPlay.IsBrigadeWar ? GetTeamID(playerId) == SideA : playerId % 2 == 1);
    public bool IsPlayerInTeamA(string netPlayerName) => TeamPlay.IsBrigadeWar ? GetTeamID(netPlayerName) == SideA : IsPlayerInTeamA(GetPlayerId(netPlayerName));
    public bool IsPlayerInTeamA() => IsPlayerInTeamA(NetPlayerName);

    public string[] GetTeamAPlayers() => Side(isTeamA: true);
    public string[] GetTeamBPlayers() => Side(isTeamA: false);

    /// <summary>The place on the own side, from 1.</summary>
    public int GetPlayerOrderInTeam(int playerId)
    {
        if (!TeamPlay.IsBrigadeWar) return (playerId + 1) / 2;
        if (!Has(playerId)) return 0;
        var isTeamA = IsPlayerInTeamA(playerId);
        var order = 1 + _startingList.Take(playerId - 1).Count(record => record.Split(GameNetwork.PlayerNameDelimiter).Length >= RecordsWithTeam && GetTeamID(record) == SideA == isTeamA);
        FWDebug.Log(string.Create(CultureInfo.InvariantCulture, $"User index {playerId} {(isTeamA ? "A" : "B")} index: {order}"));
        return order;
    }

    public int GetPlayerOrderInTeam() => GetPlayerOrderInTeam(GetPlayerId());

    private bool Has(int playerId) => playerId >= 1 && playerId <= _startingList.Length;
    private string[] Side(bool isTeamA) => [.. _startingList.Where((_, index) => IsPlayerInTeamA(index + 1) == isTeamA)];
}
