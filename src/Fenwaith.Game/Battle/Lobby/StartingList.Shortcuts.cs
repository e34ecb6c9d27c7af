using Fenwaith.Net;

namespace Fenwaith.Game;

// Shorter forms of other members.
public sealed partial class StartingList
{
    public StartingList(string playerRecord, string[] playerList) : this(playerRecord, playerList, TeamPlay.IsBrigadeWar) { }
    public static StartingList DeSerialize(string playerRecord, string? serialized) =>
        new(playerRecord, StringUtils.ToArrayByNewLine(serialized));

    public int GetPlayerId() => GetPlayerId(NetPlayerName);
    public int GetTeamID(string playerRecord) => PlayerNames.GetTeam(playerRecord);
    public bool IsPlayerInTeamA(string playerRecord) => IsPlayerInTeamA(GetPlayerId(playerRecord));
    public bool IsPlayerInTeamA() => IsPlayerInTeamA(GetPlayerId());
    public int GetPlayerOrderInTeam() => GetPlayerOrderInTeam(GetPlayerId());
    public string[] GetTeamAPlayers() => GetTeam(isTeamA: true);
    public string[] GetTeamBPlayers() => GetTeam(isTeamA: false);
}
