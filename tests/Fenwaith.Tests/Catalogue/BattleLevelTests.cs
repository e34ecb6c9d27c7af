using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The server refuses what is more than a level allows. The catalogue must stay below that.</summary>
public sealed class BattleLevelTests
{
    /// <summary>
    /// What a hit into the back takes more, and the best booster of a cannon and of armour, of which a vehicle has room for three.
    /// </summary>
    private const float WeakSpot = 2.5f, Charge = 1.25f, Armour = 1.95f;

    [Theory]
    [InlineData(MatchMakingLevel.Novice, 2)]
    [InlineData(MatchMakingLevel.Rookie, 4)]
    [InlineData(MatchMakingLevel.Skilled, 7)]
    [InlineData(MatchMakingLevel.Veteran, 10)]
    public void No_vehicle_or_weapon_does_more_than_its_level_allows(MatchMakingLevel id, int lastTier)
    {
        using var game = GameHost.Start();
        var level = BattleLevel.Of((int)id);
        Assert.Equal(lastTier, level.LastTier);
        foreach (var tank in Tanks.All.Where(tank => tank.Tier <= lastTier))
            Check($"{tank.Name}'s hit points", tank.MaxSettings.HP * Armour, level.HitPoints);
        foreach (var weapon in Weapons.All.Where(weapon => weapon.Tier <= lastTier))
        {
            var bot = $"00031_1.%$%.Bot.%$%.10101.%$%.{weapon.GetWeaponID()}";
            if (!weapon.IsRocket) Assert.Equal(weapon.Tier, PlayerNames.CannonTierOf(bot));
            var best = weapon.MaxSettings;
            var hit = Math.Max(best.ShellDamageMin, best.ShellDamageMax) * WeakSpot * (weapon.IsRocket ? 1 : Charge);
            Check($"{weapon.Name}'s hardest hit", hit, level.HardestHit);
            var inASecond = weapon.IsRocket ? BattleLevel.Salvo * hit / best.ReloadTime : hit * best.ShotsPerMinute / 60;
            Check($"{weapon.Name}'s damage in a second", inASecond, level.HitPointsPerSecond);
        }

        void Check(string what, float value, int most) =>
            Assert.True(value <= most, $"{what}: {value:0}. Battles of {id}s allow {most}, see BattleLevel.cs.");
    }

    [Fact]
    public void No_bot_has_to_have_more_than_the_weakest_vehicle_of_its_tier()
    {
        var tiers = Tanks.ForPlayers.GroupBy(static tank => PlayerNames.TierOf($"00031_1.%$%.Bot.%$%.{tank.GetTankID()}"));
        foreach (var tier in tiers)
        {
            Assert.All(tier, tank => Assert.Equal(tier.Key, tank.Tier));
            var weakest = tier.MinBy(static tank => tank.StartSettings.HP)!;
            var least = BattleLevel.LeastOfBot(tier.Key);
            var has = weakest.StartSettings.HP;
            Assert.True(has == least, $"{weakest.Name} has {has} hit points. Bots of tier {tier.Key} need {least}, see BattleLevel.cs.");
        }
    }
}
