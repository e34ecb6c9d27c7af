namespace Fenwaith.Game;

/// <summary>A player's statistics for a battle, and the rewards that follow from them.</summary>
public sealed class PlayerStats : IComparable<PlayerStats>
{
    private const int MaxBrPerGame = 5000, MinXpPerGame = 20, MaxXpPerGame = 200;
    private const int MinCoinsPerGame = 1000, MaxCoinsPerGame = 15000;
    private const int CoinsForReturnedFlag = 1500, CoinsForCapturedFlag = 4500, TeamCoinsForCapturedFlag = 500;
    private const int BaseTierCoinsBonus = 1000, CoinsBonusPerTier = 500, FirstTierLevelForBonus = 6;
    private const int DefaultCoinsPercent = 100, MaxCoinsPercent = 1000;
    private const float PlatinumCoinsFactor = 1.5f, AceTankCoinsFactor = 1.25f;
    private const float koefCoinsForBattles = 0.85f, koefCoinsForBrigadeBattles = 1.7f;

    private float normalizedBR = -1;

    public PlayerStats() { }

    public PlayerStats(int playerId, string playerName, int tankId, bool isEnemy, bool isMine, bool isPlatinum)
    {
        PlayerId = playerId;
        PlayerName = playerName;
        TankId = tankId;
        TankName = TankManager.Instance.ResolveNameById(tankId);
        TankTier = TankManager.Instance.ResolveTierById(tankId);
        IsEnemy = isEnemy;
        IsMine = isMine;
        IsPlatinum = isPlatinum;
    }

    public string PlayerName { get; set; } = "";

    /// <summary>The player's number on the starting list, beginning with 1.</summary>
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

    /// <summary>How well the player fought, from 0 to 1. Calculated only once, on first use.</summary>
    public float NormalizedBR => normalizedBR >= 0 ? normalizedBR : normalizedBR = GetPerformance();
    public int BR => Round(NormalizedBR * MaxBrPerGame);
    public int XP => WasNeverInBattle ? 0 : Round(MinXpPerGame + NormalizedBR * (MaxXpPerGame - MinXpPerGame));

    public int Coins
    {
        get
        {
            if (WasNeverInBattle) return 0;
            var coins = MinCoinsPerGame + NormalizedBR * (MaxCoinsPerGame - MinCoinsPerGame);
            if (IsPlatinum) coins *= PlatinumCoinsFactor;
            coins *= GetAceTankBonus();
            coins *= TeamPlay.IsBrigadeWar ? koefCoinsForBrigadeBattles : koefCoinsForBattles;
            return Round(coins * BackendCoef);
        }
    }

    public int CtfBonus
    {
        get
        {
            if (CapturedPoints >= 1) return (int)(CoinsForCapturedFlag * (CapturedPoints / 100f));
            var coins = HasReturnedYouFlag ? CoinsForReturnedFlag : 0;
            if (HasCapturedEnemyFlag) coins += CoinsForCapturedFlag;
            if (GameStats.Instance.HasMyTeamCapturedEnemyFlag) coins += TeamCoinsForCapturedFlag;
            return coins;
        }
    }

    public int TierBonus => WasNeverInBattle || HasLeftEarly ? 0 : PotentialTierBonus;

    /// <summary>
    /// Bonus coins for vehicles of higher tiers. Players forfeit them by leaving the battle while their vehicle is alive.
    /// </summary>
    public int PotentialTierBonus =>
        TankTier < FirstTierLevelForBonus ? 0 : BaseTierCoinsBonus + CoinsBonusPerTier * (TankTier - FirstTierLevelForBonus);

    public int TotalCoins => Coins + CtfBonus + TierBonus;

    /// <summary>The player's total coins for this battle, with and without a premium account.</summary>
    public (int WithPremium, int WithoutPremium) CoinsWithAndWithoutPremium => IsPlatinum
        ? (TotalCoins, Round(TotalCoins - Coins + Coins / PlatinumCoinsFactor))
        : (Round(TotalCoins - Coins + Coins * PlatinumCoinsFactor), TotalCoins);

    /// <summary>The medals won in this battle, and the gold that each of them earns.</summary>
    public IEnumerable<(MedalType Type, int Gold)> Medals
    {
        get
        {
            if (Executioner) yield return (MedalType.Executioner, StaticIdentifiers.GoldForExecutioner);
            if (AceGunner) yield return (MedalType.AceGunner, StaticIdentifiers.GoldForAceGunner);
            if (TankKiller) yield return (MedalType.TankKiller, StaticIdentifiers.GoldForDroneKiller);
            if (Defender) yield return (MedalType.Defender, StaticIdentifiers.GoldForDefender);
        }
    }

    public int Gold => Medals.Sum(static medal => medal.Gold);

    /// <summary>Factor for the coins earned in all battles, set by the server.</summary>
    public static float BackendCoef => Math.Clamp(Preferences.GetInteger("proinbat", DefaultCoinsPercent), 0, MaxCoinsPercent) / 100f;

    /// <summary>True if the player never entered the battle. Such players don't even earn the minimum reward.</summary>
    private bool WasNeverInBattle => PlayerId == 0;

    /// <summary>
    /// Whether the player left while their vehicle was alive. Such players get no tier bonus, because starting and leaving battles would
    /// otherwise be the fastest way to earn coins.
    /// </summary>
    private bool HasLeftEarly => IsMine && TimeAlive == 0 && GameStats.Instance.GameResult == GameResultEnum.NA;

    public float GetAceTankBonus() => TankManager.Instance.GetTank(TankId).IsAceTank ? AceTankCoinsFactor : 1;

    /// <summary>Sorts by experience, highest first. Ties are decided by player id, so that all players see the same order.</summary>
    public int CompareTo(PlayerStats? other)
    {
        if (other == null) return 1;
        return other.XP != XP ? other.XP - XP : PlayerId - other.PlayerId;
    }

    private float GetPerformance()
    {
        const float damageWeight = 0.55f, killWeight = 0.15f, victoryScore = 0.3f, drawScore = 0.09f;
        const float fightingBonus = 0.01f, noDamageFactor = 0.1f;
        var gameStats = GameStats.Instance;
        if (IsEnemy || (IsMine && !gameStats.IsMyPlayerStatsValid)) return 0;
        var score = gameStats.TotalEnemiesHP >= 1 ? Damage * damageWeight / gameStats.TotalEnemiesHP : 0;
        if (gameStats.GameResult == GameResultEnum.Victory) score += victoryScore;
        else if (gameStats.GameResult == GameResultEnum.Draw) score += drawScore;
        if (gameStats.TotalMyTeamKills >= 1) score += Kills * killWeight / gameStats.TotalMyTeamKills;
        return Math.Clamp(Damage <= 0 ? score * noDamageFactor : score + fightingBonus, 0, 1);
    }

    /// <summary>Rounds halves to the nearest even number.</summary>
    private static int Round(float value) => (int)MathF.Round(value);
}
