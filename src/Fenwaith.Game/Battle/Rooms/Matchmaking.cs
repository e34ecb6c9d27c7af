namespace Fenwaith.Game;

public enum MatchMakingLevel { Rookie, Skilled, Veteran, Novice = 9 }

/// <summary>Divides players into levels by the strength of their vehicles. Players only meet others of the same level.</summary>
internal static class Matchmaking
{
    /// <summary>Levels from this number on are for modern vehicles.</summary>
    public const int FirstModernLevel = 200;

    public const int MaxRookieTier = 3, MaxSkilledTier = 6, MinModernVeteranTier = 5;

    public static int GetLevel(int vehicleId)
    {
        var tier = Tanks.GetTier(vehicleId);
        if (Tanks.Get(vehicleId).IsModernEra)
            return FirstModernLevel + (int)(tier < MinModernVeteranTier ? MatchMakingLevel.Skilled : MatchMakingLevel.Veteran);
        var cannonTier = Weapons.GetTier(new TankUpgrades(vehicleId).MountedWeapons.CannonId);
        return (int)GetLevel(tier, cannonTier);
    }

    private static MatchMakingLevel GetLevel(int tier, int cannonTier)
    {
        if (tier == 1 && cannonTier <= 1) return MatchMakingLevel.Novice;
        if (tier > MaxSkilledTier) return MatchMakingLevel.Veteran;
        return tier > MaxRookieTier ? MatchMakingLevel.Skilled : MatchMakingLevel.Rookie;
    }

    /// <summary>The level for both players of a platoon: the higher one, but a beginner joins the teammate's level.</summary>
    public static int GetPlatoonLevel(int ownLevel, int teammateLevel)
    {
        const int beginnerLevel = (int)MatchMakingLevel.Novice;
        if (ownLevel == beginnerLevel) return teammateLevel;
        return teammateLevel == beginnerLevel ? ownLevel : Math.Max(ownLevel, teammateLevel);
    }

    /// <summary>Whether a level is for experienced players, who get fewer aids on screen.</summary>
    public static bool IsForVeterans(int level) => level % FirstModernLevel == (int)MatchMakingLevel.Veteran;
}
