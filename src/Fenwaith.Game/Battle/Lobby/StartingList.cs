namespace Fenwaith.Game;

/// <summary>
/// The participants in a battle, each with the text of their <see cref="ParticipantRecord"/>. Their order determines ids, teams and start
/// positions, equally on all clients. In most battles, the two teams alternate on the list: players 1, 3 and 5 are on
/// team A, players 2, 4 and 6 on team B.
/// </summary>
public sealed partial class StartingList
{
    private const int ClanTeamA = 1;

    private readonly string[] _records;

    /// <summary>Each participant's platoon or, in a clan war, the number of their clan's team. 0 if there is none.</summary>
    private readonly int[] _platoonIds;

    private readonly bool _isClanWar;

    public StartingList(string ownRecord, string[] records, bool isClanWar)
    {
        OwnRecord = PlayerNames.CleanName(ownRecord);
        _records = Array.ConvertAll(records, PlayerNames.CleanName);
        _platoonIds = Array.ConvertAll(_records, PlayerNames.GetTeam);
        _isClanWar = isClanWar;
    }

    /// <summary>The record of the player on this computer, even if they aren't on the list.</summary>
    public string OwnRecord { get; }

    public int Count => _records.Length;
    public IReadOnlyList<string> All => _records;
    public string this[int playerId] => _records[playerId - 1];

    public string Serialize() => StringUtils.JoinByNewLine(_records);

    public bool Has(string record) => Array.IndexOf(_records, PlayerNames.CleanName(record)) >= 0;
    internal bool Has(int playerId) => playerId >= 1 && playerId <= _records.Length;
    public bool IsMyPlayerOnList() => Has(OwnRecord);

    /// <summary>The player's id, which is their position on the list, beginning with 1. 0 for players who aren't on the list.</summary>
    public int GetPlayerId(string playerRecord)
    {
        var id = Array.IndexOf(_records, PlayerNames.CleanName(playerRecord)) + 1;
        if (id == 0) Log.Error("Not on the starting list: " + playerRecord);
        return id;
    }

    /// <summary>Number of the player's platoon or, in a clan war, of their clan's team. 0 if there is none.</summary>
    internal int GetPlatoonId(int playerId) => Has(playerId) ? _platoonIds[playerId - 1] : 0;

    public bool IsPlayerInTeamA(int playerId)
    {
        if (!Has(playerId)) return false;
        if (_isClanWar) return GetPlatoonId(playerId) == ClanTeamA;
        return playerId % 2 == 1; // the teams alternate, beginning with team A
    }

    /// <summary>The player's number within the team, beginning with 1. It determines their start position.</summary>
    public int GetPlayerOrderInTeam(int playerId)
    {
        if (!_isClanWar) return (playerId + 1) / 2; // players 1 and 2 are the first of their teams, 3 and 4 the second
        if (!Has(playerId)) return 0;
        var isTeamA = IsPlayerInTeamA(playerId);
        var order = Enumerable.Range(1, playerId).Count(id => IsPlayerInTeamA(id) == isTeamA);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"User index {playerId} {(isTeamA ? "A" : "B")} index: {order}"));
        return order;
    }

    public GCPlayer? Find(int playerId) => Has(playerId) ? GetPlayer(this[playerId]) : null;

    public GCPlayer GetPlayer(string record)
    {
        var id = GetPlayerId(record);
        var participant = ParticipantRecord.Parse(record);
        return new()
        {
            ID = id,
            IsTeamA = IsPlayerInTeamA(id),
            OrderInTeam = GetPlayerOrderInTeam(id),
            IsPlatinum = participant.IsPremium,
            TankId = participant.VehicleId,
            WeaponId = participant.CannonId,
            NickName = participant.GetDisplayNick(isOwn: record == OwnRecord),
        };
    }

    public string[] GetTeam(bool isTeamA) => [.. _records.Where((_, index) => IsPlayerInTeamA(index + 1) == isTeamA)];
}
