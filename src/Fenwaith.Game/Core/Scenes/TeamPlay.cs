namespace Fenwaith.Game;

/// <summary>With whom a player enters a battle.</summary>
public enum BattleParty { Alone, Platoon, ClanTeam }

/// <summary>The clan war or the platoon that the player fights for. Kept across scenes.</summary>
public static partial class TeamPlay
{
    static TeamPlay() => PlayerData.RegisterReset(static () =>
    {
        LeaveTeams();
        BackFromTeamGame = false;
    });

    /// <summary>The clan war whose battle the player has joined or is about to join, if any.</summary>
    public static ClanWarBattle? War { get; set; }

    /// <summary>The battle that the player has last joined with their platoon. Null once they have left the platoon.</summary>
    public static PlatoonBattle? Platoon { get; set; }

    /// <summary>Whether the player has returned from a team's battle, and hasn't closed the chat panel since.</summary>
    public static bool BackFromTeamGame { get; set; }

    /// <summary>Makes the next battle an ordinary one.</summary>
    public static void LeaveTeams()
    {
        War = null;
        Platoon = null;
    }

    public static BattleParty Party
    {
        get
        {
            if (War != null) return BattleParty.ClanTeam;
            return Platoon is { Id: not 0 } ? BattleParty.Platoon : BattleParty.Alone;
        }
    }

    /// <summary>The player's team in a clan war, or else the ID of their platoon. 0 for a player without a team.</summary>
    public static int TeamPlayId => War?.Team ?? Platoon?.Id ?? 0;
}
