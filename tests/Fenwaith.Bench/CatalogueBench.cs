using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long it takes to read the stats of all vehicles and weapons, and to save the profile while the game runs.
/// </summary>
public sealed class CatalogueBench : Bench
{
    private const int RoundCount = 500;

    public override void Run(Report report)
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        var profileStore = UserSettings.Instance.daoManager;
        profileStore.LoadPreferenc();
        foreach (var tank in Tanks.All) new TankUpgrades(tank.GetTankID()).PurchaseTank();

        List<double> statsTimes = [], frameTimes = [], saveTimes = [];
        for (var round = 0; round < RoundCount; round++)
        {
            statsTimes.Add(MeasureMilliseconds(static () =>
            {
                foreach (var tank in Tanks.All) UserSettings.Instance.OwnedVehicles.GetSettings(tank.GetTankID());
                foreach (var weapon in Weapons.All) UserSettings.Instance.OwnedWeapons.GetSettings(weapon.GetWeaponID());
            }));
        }
        report.AddPercentiles("stats-of-all", statsTimes, "ms");

        game.Advance(3);
        for (var round = 0; round < RoundCount; round++)
        {
            UserManager.Instance.Wallet.AddCoins(1);
            saveTimes.Add(MeasureMilliseconds(profileStore.SavePreferencNow));
            UserManager.Instance.Wallet.AddCoins(1);
            frameTimes.Add(MeasureMilliseconds(() => game.Advance(1 / 60.0)));
        }
        report.AddPercentiles("forced-save", saveTimes, "ms");
        report.AddPercentiles("frame-while-saving", frameTimes, "ms");
    }

    private static double MeasureMilliseconds(Action action)
    {
        var startTime = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
    }
}
