using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The server refuses values above the limits of a battle level, so no vehicle or weapon may exceed them.</summary>
public sealed class BattleLevelTests
{
    /// <summary>Damage multiplier for hits from behind.</summary>
    private const float BackHitFactor = 2.5f;

    /// <summary>Damage multiplier of the best ammunition booster.</summary>
    private const float AmmoBoosterFactor = 1.25f;

    /// <summary>Hit point multiplier of a vehicle with three of the best armour boosters.</summary>
    private const float ArmourBoosterFactor = 1.95f;

    [Theory]
    [InlineData(MatchMakingLevel.Novice, 2)]
    [InlineData(MatchMakingLevel.Rookie, 4)]
    [InlineData(MatchMakingLevel.Skilled, 7)]
    [InlineData(MatchMakingLevel.Veteran, 10)]
    public void Vehicles_and_weapons_stay_within_the_limits_of_their_battle_level(MatchMakingLevel levelId, int lastTier)
    {
        using var game = GameHost.Start();
        var level = BattleLevel.GetById((int)levelId);
        Assert.Equal(lastTier, level.MaxTier);
        foreach (var tank in Tanks.All.Where(tank => tank.Tier <= lastTier))
            AssertWithinLimit($"{tank.Name}'s hit points", tank.MaxSettings.HP * ArmourBoosterFactor, level.HitPoints);
        foreach (var weapon in Weapons.All.Where(weapon => weapon.Tier <= lastTier))
        {
            var botName = $"00031_1.%$%.Bot.%$%.10101.%$%.{weapon.GetWeaponID()}";
            if (!weapon.IsRocket) Assert.Equal(weapon.Tier, PlayerNames.GetCannonTier(botName));
            var maxSettings = weapon.MaxSettings;
            var maxHitDamage = Math.Max(maxSettings.ShellDamageMin, maxSettings.ShellDamageMax)
                * BackHitFactor * (weapon.IsRocket ? 1 : AmmoBoosterFactor);
            AssertWithinLimit($"{weapon.Name}'s hardest hit", maxHitDamage, level.MaxHitDamage);
            var damagePerSecond = weapon.IsRocket
                ? BattleLevel.MaxSalvoRockets * maxHitDamage / maxSettings.ReloadTime
                : maxHitDamage * maxSettings.ShotsPerMinute / 60;
            AssertWithinLimit($"{weapon.Name}'s damage in a second", damagePerSecond, level.HitPointsPerSecond);
        }

        void AssertWithinLimit(string description, float value, int limit) =>
            Assert.True(value <= limit, $"{description}: {value:0}. Battles of {levelId}s allow {limit}, see BattleLevel.cs.");
    }

    [Fact]
    public void Minimum_hit_points_of_bots_match_the_weakest_vehicle_of_each_tier()
    {
        var tiers = Tanks.PlayableTanks.GroupBy(static tank => PlayerNames.GetVehicleTier($"00031_1.%$%.Bot.%$%.{tank.GetTankID()}"));
        foreach (var tier in tiers)
        {
            Assert.All(tier, tank => Assert.Equal(tier.Key, tank.Tier));
            var weakestVehicle = tier.MinBy(static tank => tank.StartSettings.HP)!;
            var minHitPoints = BattleLevel.GetMinBotHitPoints(tier.Key);
            var hitPoints = weakestVehicle.StartSettings.HP;
            Assert.True(
                hitPoints == minHitPoints,
                $"{weakestVehicle.Name} has {hitPoints} hit points. Bots of tier {tier.Key} need {minHitPoints}, see BattleLevel.cs.");
        }
    }
}
