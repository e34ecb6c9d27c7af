namespace Fenwaith.Game;

/// <summary>A player's statistics for a battle.</summary>
public sealed partial class PlayerStats : IComparable<PlayerStats>
{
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

    public string PlayerName { get; set; } = "";

    /// <summary>The player's number on the starting list, beginning with 1. 0 if the player never entered the battle.</summary>
    public int PlayerId { get; set; }

    public string TankName { get; set; } = "";
    public int TankTier { get; set; }
    public bool IsEnemy { get; set; }
    public bool IsMine { get; set; }
    public int TankId { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>This player's contribution to capturing the enemy base, in per cent. Calculated at the end of the battle.</summary>
    public int CapturedPoints { get; set; }

    /// <summary>Hits on enemies who were capturing the player's base.</summary>
    public int DecapturedPoints { get; set; }

    public bool HasCapturedEnemyFlag { get; set; }
    public bool HasReturnedYouFlag { get; set; }
    public int Shots { get; set; }
    public int Hits { get; set; }
    public int Damage { get; set; }
    public int Kills { get; set; }

    /// <summary>Seconds until the player's vehicle was destroyed. 0 if it survived.</summary>
    public float TimeAlive { get; set; }

    // Medals that the player has won in this battle
    public bool Executioner { get; set; }
    public bool TankKiller { get; set; }
    public bool AceGunner { get; set; }
    public bool Defender { get; set; }

    /// <summary>What the player earns with the battle.</summary>
    public BattleReward Reward => field ??= new(this, GameStats.Instance);

    /// <summary>Sorts by experience, highest first. Ties are decided by player id, so that all players see the same order.</summary>
    public int CompareTo(PlayerStats? other)
    {
        if (other == null) return 1;
        var (ownExperience, otherExperience) = (Reward.Experience, other.Reward.Experience);
        return otherExperience != ownExperience ? otherExperience - ownExperience : PlayerId - other.PlayerId;
    }
}
