using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates the battles of a player in a vehicle of the first tier, on each map in turn, and reports how often the player wins and how
/// many enemies they destroy. More experienced players aim better, and veterans also use cover, rockets and the shield. TIER=3 selects a
/// vehicle of the third tier, LEVELS=10 sets the level of all upgrades, and ARMOUR=5 that of the armour.
/// </summary>
internal abstract class FirstBattlesBench(Skill skill) : Bench
{
    private const int MaxBattleSeconds = 1000;

    public override void Run(Report report)
    {
        var tier = GetSetting("TIER", 1);
        var vehicle = Tanks.All.First(tank => tank.Tier == tier);
        var winCount = 0;
        var killCount = 0;
        var battlesWithKills = 0;
        var errorCount = 0;
        List<double> survivalTimes = [];
        foreach (var seed in BenchmarkBattles.Seeds)
        {
            var mapName = AppConstant.SceneGames[seed % AppConstant.SceneGames.Length];
            using var world = new RoomBattle(seed: seed, map: mapName, vehicleId: vehicle.GetTankID());
            var upgradeLevel = GetSetting("LEVELS", 0);
            SetUpgradeLevels(vehicle, upgradeLevel, GetSetting("ARMOUR", upgradeLevel));
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
            var startTime = Clock.Now;
            world.FightUntil(static () => RoomBattle.Battle.IsGameOver, MaxBattleSeconds, skill);
            var ownStats = GameStats.Instance.GetMyPlayerStats();
            winCount += GameStats.Instance.GameResult == GameResultEnum.Victory ? 1 : 0;
            killCount += ownStats.Kills;
            battlesWithKills += ownStats.Kills > 0 ? 1 : 0;
            errorCount += world.Errors.Count;
            survivalTimes.Add(ownStats.TimeAlive > 0 ? ownStats.TimeAlive : Clock.Now - startTime);
            var result = $"{GameStats.Instance.GameResult}, {ownStats.Kills} kills, {survivalTimes[^1]:0} s of {Clock.Now - startTime:0}";
            var accuracy = $"{ownStats.Shots} shots, {ownStats.Hits} hits, damage {ownStats.Damage}";
            Log.Info($"Battle {seed}: {result}, {accuracy}{string.Concat(world.Refusals)}");
        }
        report.Add("won", winCount, "battles");
        report.Add("with-a-kill", battlesWithKills, "battles");
        report.Add("kills", killCount, "vehicles");
        report.Add("survives", survivalTimes.Average(), "s");
        report.Add("errors", errorCount, "lines");
    }

    private static void SetUpgradeLevels(Tank vehicle, int upgradeLevel, int armourLevel)
    {
        _ = new TankUpgrades(vehicle.GetTankID())
        {
            ProtectionLevel = armourLevel,
            MobilityLevel = upgradeLevel,
            ViewRangeLevel = upgradeLevel,
        };
        _ = new WeaponUpgrades(vehicle.DefaultPrimaryWeapon) { WeaponLevel = upgradeLevel };
        _ = new WeaponUpgrades(vehicle.DefaultSecondaryWeapon) { WeaponLevel = upgradeLevel };
    }
}

internal sealed class NewcomerBattlesBench() : FirstBattlesBench(Skill.NewPlayer);
internal sealed class LearnerBattlesBench() : FirstBattlesBench(Skill.Learner);
internal sealed class VeteranBattlesBench() : FirstBattlesBench(Skill.Veteran);
