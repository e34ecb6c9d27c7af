namespace Fenwaith.Game;

/// <summary>A player's statistics for a battle.</summary>
public sealed partial class PlayerStats : IComparable<PlayerStats>
{
    /// <summary>Creates empty statistics that belong to nobody.</summary>
    public PlayerStats() { }

    public PlayerStats(int playerId, string playerName, int tankId, bool isEnemy, bool isMine, bool isPlatinum)
    {
        PlayerId = playerId;
        PlayerName = playerName;
        TankId = tankId;
        TankName = Tanks.GetName(tankId);
        TankTier = Tanks.GetTier(tankId);
        IsEnemy = isEnemy;
        IsMine = isMine;
        IsPlatinum = isPlatinum;
    }

    public string PlayerName { get; } = "";

    /// <summary>The player's number on the starting list, beginning with 1. 0 if the player never entered the battle.</summary>
    public int PlayerId { get; init; }

    public int TankId { get; }
    public string TankName { get; } = "";
    public int TankTier { get; set; }
    public bool IsEnemy { get; set; }
    public bool IsMine { get; set; }

    /// <summary>Whether the player has a premium account, which earns more coins.</summary>
    public bool IsPlatinum { get; set; }

    /// <summary>This player's contribution to capturing the enemy base, in per cent. Calculated at the end of the battle.</summary>
    public int CapturedPercent { get; set; }

    /// <summary>Hits on enemies who were capturing the player's base.</summary>
    public int DefenceHits { get; set; }

    public bool HasCapturedEnemyFlag { get; set; }
    public bool HasReturnedOwnFlag { get; set; }
    public int Shots { get; set; }
    public int Hits { get; set; }
    public int Damage { get; set; }
    public int Kills { get; set; }

    /// <summary>Seconds until the player's vehicle was destroyed. 0 if it survived.</summary>
    public float TimeAlive { get; set; }
    public bool HasSurvived => TimeAlive == 0;

    public bool HasExecutionerMedal { get; set; }
    public bool HasTankKillerMedal { get; set; }
    public bool HasAceGunnerMedal { get; set; }
    public bool HasDefenderMedal { get; set; }
    public BattleReward Reward => field ??= new(this, GameStats.Instance);

    /// <summary>Sorts by experience, highest first. Ties are decided by player id, so that all players see the same order.</summary>
    public int CompareTo(PlayerStats? other)
    {
        if (other == null) return 1;
        var experienceDifference = other.Reward.Experience - Reward.Experience;
        return experienceDifference != 0 ? experienceDifference : PlayerId - other.PlayerId;
    }
}
