namespace Fenwaith.Game;

/// <summary>With whom a player enters a battle.</summary>
public enum BattleParty { Alone, Platoon, ClanTeam }

/// <summary>The clan war or the platoon that the player fights for. Kept across scenes.</summary>
public static partial class TeamPlay
{
    static TeamPlay() => PlayerData.RegisterReset(static () =>
    {
        LeaveTeams();
        HasReturnedFromTeamBattle = false;
    });

    public static ClanWarBattle? War { get; set; } // the war that the player has joined or is about to join
    public static PlatoonBattle? Platoon { get; set; } // the platoon's last battle; null once the player has left

    /// <summary>Whether the player has returned from a team's battle, and hasn't closed the chat panel since.</summary>
    public static bool HasReturnedFromTeamBattle { get; set; }

    /// <summary>Remembers whether the player returns from a team's battle. Called by the loading scene.</summary>
    public static void OnReturningFromBattle()
    {
        var isInPlatoonBattle = Platoon is { IsOver: false };
        if (War != null || isInPlatoonBattle) HasReturnedFromTeamBattle = true;
    }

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
            return Platoon is { AreBothInRoom: true } ? BattleParty.Platoon : BattleParty.Alone;
        }
    }

    /// <summary>The player's team in a clan war, or else the ID of their platoon. 0 if they have neither.</summary>
    public static int TeamPlayId => War?.Team ?? Platoon?.Id ?? 0;
}

/// <summary>A clan war that the player fights in, and how their part in it has ended.</summary>
public sealed class ClanWarBattle
{
    private const int ChallengingTeam = 1;

    public required string ClanTag { get; init; }
    public required string RoomName { get; init; }
    public required int Team { get; init; } // the player's team: 1 for the challenging clan, 2 for the challenged one
    public bool IsChallenger => Team == ChallengingTeam;

    public int MapIndex { get; init; } // index in AppConstant.SceneGames
    public bool HasReachedLobby { get; set; }

    /// <summary>Whether the player lost the connection, but may return while the battle can still begin.</summary>
    public bool CanRejoin { get; set; }
    public Phrase? Result { get; set; } // shown on the clan wars tab when the player returns
}

/// <summary>A battle that the player joins together with their teammate in the platoon.</summary>
public sealed record PlatoonBattle
{
    /// <summary>Tells other players who belongs to the platoon. 0 until both players have joined the room.</summary>
    public int Id { get; init; }
    public bool AreBothInRoom => Id != 0;

    public string Teammate { get; init; } = "";
    public bool IsLeader { get; init; }
    public int Level { get; init; } // for matchmaking; see Matchmaking.GetPlatoonLevel
    public bool IsOver { get; init; } // whether the player has already returned from this battle to the menu
}
