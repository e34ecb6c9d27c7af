using Fenwaith.Net;

namespace Fenwaith.Game;

// Shorter forms of other members.
public sealed partial class StartingList
{
    public int GetPlayerId() => GetPlayerId(NetPlayerName);
    public int GetTeamID(string playerRecord) => PlayerNames.GetTeam(playerRecord);
    public bool IsPlayerInTeamA(string playerRecord) => IsPlayerInTeamA(GetPlayerId(playerRecord));
    public bool IsPlayerInTeamA() => IsPlayerInTeamA(GetPlayerId());
    public int GetPlayerOrderInTeam() => GetPlayerOrderInTeam(GetPlayerId());
    public string[] GetTeamAPlayers() => GetTeam(isTeamA: true);
    public string[] GetTeamBPlayers() => GetTeam(isTeamA: false);
}
