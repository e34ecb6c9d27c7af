using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates the battles of a player in a vehicle of the first tier, on each map in turn, and reports how often the player wins and how
/// many enemies they destroy. More experienced players aim better, and veterans also use cover, rockets and the shield. TIER=3 selects a
/// vehicle of the third tier, LEVELS=10 sets the level of all upgrades, and ARMOUR=5 that of the armour.
/// </summary>
internal abstract class FirstBattlesBench(Skill skill) : Bench
{
    private const int MaxSeconds = 1000;

    public override void Run(Report report)
    {
        var tier = Setting("TIER", 1);
        var vehicle = Tanks.All.First(tank => tank.Tier == tier);
        var won = 0;
        var kills = 0;
        var withKill = 0;
        var errors = 0;
        List<double> alive = [];
        foreach (var seed in Battles.Seeds)
        {
            var map = AppConstant.SceneGames[seed % AppConstant.SceneGames.Length];
            using var world = new RoomBattle(seed: seed, map: map, vehicle: vehicle.GetTankID());
            var levels = Setting("LEVELS", 0);
            Upgrade(vehicle, levels, Setting("ARMOUR", levels));
            world.Until(RoomBattle.IsFighting, atMost: 60);
            var began = Clock.Now;
            world.FightUntil(static () => RoomBattle.Battle.IsGameOver, MaxSeconds, skill);
            var own = GameStats.Instance.GetMyPlayerStats();
            won += GameStats.Instance.GameResult == GameResultEnum.Victory ? 1 : 0;
            kills += own.Kills;
            withKill += own.Kills > 0 ? 1 : 0;
            errors += world.Errors.Count;
            alive.Add(own.TimeAlive > 0 ? own.TimeAlive : Clock.Now - began);
            var fate = $"{GameStats.Instance.GameResult}, {own.Kills} kills, {alive[^1]:0} s of {Clock.Now - began:0}";
            var aim = $"{own.Shots} shots, {own.Hits} hits, damage {own.Damage}";
            Log.Info($"Battle {seed}: {fate}, {aim}{string.Concat(world.Refusals)}");
        }
        report.Add("won", won, "battles");
        report.Add("with-a-kill", withKill, "battles");
        report.Add("kills", kills, "vehicles");
        report.Add("survives", alive.Average(), "s");
        report.Add("errors", errors, "lines");
    }

    private static void Upgrade(Tank vehicle, int levels, int armour)
    {
        _ = new TankUpgrades(vehicle.GetTankID())
        {
            ProtectionLevel = armour,
            MobilityLevel = levels,
            ViewRangeLevel = levels,
        };
        _ = new WeaponUpgrades(vehicle.DefaultPrimaryWeapon) { WeaponLevel = levels };
        _ = new WeaponUpgrades(vehicle.DefaultSecondaryWeapon) { WeaponLevel = levels };
    }
}

internal sealed class NewcomerBattlesBench() : FirstBattlesBench(Skill.Newcomer);
internal sealed class LearnerBattlesBench() : FirstBattlesBench(Skill.Learner);
internal sealed class VeteranBattlesBench() : FirstBattlesBench(Skill.Veteran);
