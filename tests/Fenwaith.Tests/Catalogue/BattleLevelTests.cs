using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The server refuses values above the limits of a battle level, so no vehicle or weapon may exceed them.</summary>
public sealed class BattleLevelTests
{
    /// <summary>How much more damage a hit in the back does.</summary>
    private const float BackHitFactor = 2.5f;

    /// <summary>How much more damage shells do with the best ammunition booster.</summary>
    private const float AmmoBoosterFactor = 1.25f;

    /// <summary>How many more hit points a vehicle has with three of the best armour boosters.</summary>
    private const float ArmourBoosterFactor = 1.95f;

    [Theory]
    [InlineData(MatchMakingLevel.Novice, 2)]
    [InlineData(MatchMakingLevel.Rookie, 4)]
    [InlineData(MatchMakingLevel.Skilled, 7)]
    [InlineData(MatchMakingLevel.Veteran, 10)]
    public void Vehicles_and_weapons_stay_within_the_limits_of_their_battle_level(MatchMakingLevel id, int lastTier)
    {
        using var game = GameHost.Start();
        var level = BattleLevel.Of((int)id);
        Assert.Equal(lastTier, level.MaxTier);
        foreach (var tank in Tanks.All.Where(tank => tank.Tier <= lastTier))
            Check($"{tank.Name}'s hit points", tank.MaxSettings.HP * ArmourBoosterFactor, level.HitPoints);
        foreach (var weapon in Weapons.All.Where(weapon => weapon.Tier <= lastTier))
        {
            var bot = $"00031_1.%$%.Bot.%$%.10101.%$%.{weapon.GetWeaponID()}";
            if (!weapon.IsRocket) Assert.Equal(weapon.Tier, PlayerNames.CannonTierOf(bot));
            var best = weapon.MaxSettings;
            var hit = Math.Max(best.ShellDamageMin, best.ShellDamageMax)
                * BackHitFactor * (weapon.IsRocket ? 1 : AmmoBoosterFactor);
            Check($"{weapon.Name}'s hardest hit", hit, level.MaxHitDamage);
            var inASecond = weapon.IsRocket
                ? BattleLevel.MaxSalvo * hit / best.ReloadTime
                : hit * best.ShotsPerMinute / 60;
            Check($"{weapon.Name}'s damage in a second", inASecond, level.HitPointsPerSecond);
        }

        void Check(string what, float value, int most) =>
            Assert.True(value <= most, $"{what}: {value:0}. Battles of {id}s allow {most}, see BattleLevel.cs.");
    }

    [Fact]
    public void Minimum_hit_points_of_bots_match_the_weakest_vehicle_of_each_tier()
    {
        var tiers = Tanks.ForPlayers.GroupBy(static tank => PlayerNames.TierOf($"00031_1.%$%.Bot.%$%.{tank.GetTankID()}"));
        foreach (var tier in tiers)
        {
            Assert.All(tier, tank => Assert.Equal(tier.Key, tank.Tier));
            var weakest = tier.MinBy(static tank => tank.StartSettings.HP)!;
            var least = BattleLevel.GetMinBotHitPoints(tier.Key);
            var has = weakest.StartSettings.HP;
            Assert.True(
                has == least,
                $"{weakest.Name} has {has} hit points. Bots of tier {tier.Key} need {least}, see BattleLevel.cs.");
        }
    }
}
