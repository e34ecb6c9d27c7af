namespace Fenwaith.Game;

/// <summary>What a player earns with a battle: experience, coins and medals. Only read this once the battle has ended.</summary>
public sealed class BattleReward(PlayerStats player, GameStats battle)
{
    private const int MaxBattleRating = 5000;
    private const int MinExperience = 20, MaxExperience = 200;

    // Coins for fighting, and the factors that apply to them
    private const int MinCoins = 1000, MaxCoins = 15000;
    private const float PremiumFactor = 1.5f, EliteVehicleFactor = 1.25f;
    private const float ClanWarFactor = 1.7f, OrdinaryBattleFactor = 0.85f;

    // Bonus coins. Capturing the base earns as much as capturing the flag.
    private const int CoinsForReturnedFlag = 1500, CoinsForCapture = 4500, TeamCoinsForCapturedFlag = 500;
    private const int MinTierForBonus = 6, MinTierBonus = 1000, BonusPerTier = 500;

    /// <summary>Name of the server's setting for <see cref="ServerCoinsFactor"/>, in per cent.</summary>
    private const string CoinsPercentSetting = "proinbat";

    private float? _performance;

    /// <summary>Factor for the coins earned in all battles, set by the server.</summary>
    public static float ServerCoinsFactor
    {
        get
        {
            const int defaultPercent = 100, maxPercent = 1000;
            return Math.Clamp(Preferences.GetInteger(CoinsPercentSetting, defaultPercent), 0, maxPercent) / 100f;
        }
    }

    /// <summary>How well the player fought, from 0 to 1. Calculated once, so that the results show what was credited.</summary>
    public float Performance => _performance ??= BattlePerformance.Calculate(player, battle);

    public int BattleRating => Round(Performance * MaxBattleRating);

    public int Experience => HasMissedBattle ? 0 : Round(MinExperience + Performance * (MaxExperience - MinExperience));

    public int Coins
    {
        get
        {
            if (HasMissedBattle) return 0;
            var coins = MinCoins + Performance * (MaxCoins - MinCoins);
            if (player.IsPlatinum) coins *= PremiumFactor;
            coins *= VehicleCoinsFactor;
            coins *= battle.Party == BattleParty.ClanTeam ? ClanWarFactor : OrdinaryBattleFactor;
            return Round(coins * ServerCoinsFactor);
        }
    }

    public float VehicleCoinsFactor => Tanks.Get(player.TankId).IsElite ? EliteVehicleFactor : 1;

    public int ObjectiveBonus
    {
        get
        {
            var hasCapturedPartOfBase = player.CapturedPercent >= 1; // only on maps without flags
            if (hasCapturedPartOfBase) return (int)(CoinsForCapture * (player.CapturedPercent / 100f));

            var coins = player.HasReturnedOwnFlag ? CoinsForReturnedFlag : 0;
            if (player.HasCapturedEnemyFlag) coins += CoinsForCapture;
            if (battle.HasMyTeamCapturedEnemyFlag) coins += TeamCoinsForCapturedFlag;
            return coins;
        }
    }

    public int TierBonus => HasMissedBattle || HasLeftEarly ? 0 : PotentialTierBonus;

    /// <summary>Bonus coins for higher tiers. Players forfeit them by leaving while their vehicle is alive.</summary>
    public int PotentialTierBonus =>
        player.TankTier < MinTierForBonus ? 0 : MinTierBonus + BonusPerTier * (player.TankTier - MinTierForBonus);

    /// <summary>Everything that the player earns with this battle: the coins for fighting and both bonuses.</summary>
    public int TotalCoins => Coins + ObjectiveBonus + TierBonus;

    /// <summary>What the player earns, and what they would earn with or without a premium battle, to compare the two.</summary>
    public (int WithPremium, int WithoutPremium) CoinsWithAndWithoutPremium
    {
        get
        {
            var bonus = TotalCoins - Coins; // the same with and without premium
            return player.IsPlatinum
                ? (TotalCoins, Round(bonus + Coins / PremiumFactor))
                : (Round(bonus + Coins * PremiumFactor), TotalCoins);
        }
    }

    public IEnumerable<(MedalType Type, int Gold)> Medals
    {
        get
        {
            if (player.HasExecutionerMedal) yield return (MedalType.Executioner, MedalRewards.Current.Executioner);
            if (player.HasAceGunnerMedal) yield return (MedalType.AceGunner, MedalRewards.Current.AceGunner);
            if (player.HasTankKillerMedal) yield return (MedalType.TankKiller, MedalRewards.Current.DroneKiller);
            if (player.HasDefenderMedal) yield return (MedalType.Defender, MedalRewards.Current.Defender);
        }
    }

    public int Gold => Medals.Sum(static medal => medal.Gold);

    /// <summary>True if the player never entered the battle. Such players don't even earn the minimum reward.</summary>
    private bool HasMissedBattle => player.PlayerId == 0;

    /// <summary>Whether the player left with a living vehicle. Otherwise, leaving battles would be the fastest way to earn.</summary>
    private bool HasLeftEarly =>
        player is { IsMine: true, HasSurvived: true } && battle.GameResult == GameResultEnum.NA;

    private static int Round(float value) => (int)MathF.Round(value);
}
