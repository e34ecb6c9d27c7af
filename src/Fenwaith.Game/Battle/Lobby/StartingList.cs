using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The participants in a battle. Their order determines ids, teams and start positions. All clients in the room read the same list.
/// </summary>
public sealed class StartingList
{
    private const int MinFieldsWithTeam = 5, TeamAId = 1;

    private readonly string[] _startingList;

    public StartingList(string playerRecord, string[] playerList)
    {
        NetPlayerName = PlayerNames.CleanName(playerRecord);
        _startingList = Array.ConvertAll(playerList, PlayerNames.CleanName);
    }

    public string NetPlayerName { get; }
    public int Count => _startingList.Length;
    public IReadOnlyList<string> All => _startingList;

    /// <summary>The record of the player with the given id. Ids begin with 1.</summary>
    public string this[int playerId] => _startingList[playerId - 1];

    public string Serialize() => StringUtils.JoinByNewLine(_startingList);

    public static StartingList DeSerialize(string playerRecord, string? serialized) =>
        new(playerRecord, StringUtils.ToArrayByNewLine(serialized));

    /// <summary>The player's id, which is their position on the list, beginning with 1. 0 for players who aren't on the list.</summary>
    public int GetPlayerId(string playerRecord)
    {
        var id = Array.IndexOf(_startingList, PlayerNames.CleanName(playerRecord)) + 1;
        if (id == 0) Log.Error("Not on the starting list: " + playerRecord);
        return id;
    }

    public bool Has(string record) => Array.IndexOf(_startingList, PlayerNames.CleanName(record)) >= 0;
    internal bool Has(int playerId) => playerId >= 1 && playerId <= _startingList.Length;
    public int GetPlayerId() => GetPlayerId(NetPlayerName);
    public bool IsMyPlayerOnList() => Has(NetPlayerName);

    /// <summary>Id of the player's platoon. In a clan war, this is the id of their clan's team instead.</summary>
    public int GetTeamID(string playerRecord) => GameNetwork.DepackTeamIdFromNetPlayerName(playerRecord);
    public int GetTeamID(int playerId) => Has(playerId) ? GetTeamID(_startingList[playerId - 1]) : 0;

    public bool IsPlayerInTeamA(int playerId)
    {
        if (!Has(playerId)) return false;
        return TeamPlay.IsBrigadeWar ? GetTeamID(playerId) == TeamAId : playerId % 2 == 1;
    }

    public bool IsPlayerInTeamA(string playerRecord) =>
        TeamPlay.IsBrigadeWar ? GetTeamID(playerRecord) == TeamAId : IsPlayerInTeamA(GetPlayerId(playerRecord));

    public bool IsPlayerInTeamA() => IsPlayerInTeamA(NetPlayerName);

    public string[] GetTeamAPlayers() => GetTeamPlayers(isTeamA: true);
    public string[] GetTeamBPlayers() => GetTeamPlayers(isTeamA: false);

    /// <summary>The player's number within the team, beginning with 1.</summary>
    public int GetPlayerOrderInTeam(int playerId)
    {
        if (!TeamPlay.IsBrigadeWar) return (playerId + 1) / 2;
        if (!Has(playerId)) return 0;
        var isTeamA = IsPlayerInTeamA(playerId);
        var earlierRecords = _startingList.Take(playerId - 1);
        var order = 1 + earlierRecords.Count(record => HasTeamField(record) && GetTeamID(record) == TeamAId == isTeamA);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"User index {playerId} {(isTeamA ? "A" : "B")} index: {order}"));
        return order;
    }

    public int GetPlayerOrderInTeam() => GetPlayerOrderInTeam(GetPlayerId());

    /// <summary>Finds the player with the given id. Null if there is none.</summary>
    public GCPlayer? Find(int playerId) => Has(playerId) ? GetPlayer(this[playerId]) : null;

    /// <summary>Creates the participant that a record on the list describes.</summary>
    public GCPlayer GetPlayer(string record)
    {
        var id = GetPlayerId(record);
        return new()
        {
            ID = id,
            IsTeamA = IsPlayerInTeamA(id),
            OrderInTeam = GetPlayerOrderInTeam(id),
            IsPlatinum = GameNetwork.DepackIsPlatinumFromNetPlayerName(record),
            TankId = GameNetwork.DepackTankIdFromNetPlayerName(record),
            WeaponId = GameNetwork.DepackWeaponIdFromNetPlayerName(record),
            NickName = GameNetwork.DepackNickNameFromNetPlayerName(record),
        };
    }

    private static bool HasTeamField(string record) => Records.Split(record, GameNetwork.PlayerNameDelimiter).Length >= MinFieldsWithTeam;
    private string[] GetTeamPlayers(bool isTeamA) => [.. _startingList.Where((_, index) => IsPlayerInTeamA(index + 1) == isTeamA)];
}
